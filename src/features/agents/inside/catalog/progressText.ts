import type { Progress } from './records'

const requests = { asked: 'İstendi', failed: 'Yanıt gelmedi' }

/** How far something is, in the few words for which a bar leaves room. */
export const progressText = ({ progress, request, isSample }: Progress) =>
  request ? requests[request] : `${isSample ? 'Örnek ' : ''}%${progress}`
