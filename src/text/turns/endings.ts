import type { ChatMessage } from '@/wire/conversations'

/** How an answer ended that was not finished. */
export type Ending = 'stopped' | 'brokenOff' | 'failed'

/** What the device writes that stops an answer, and what all others read. */
export const stoppedHere = '*(İşlem kullanıcı tarafından durduruldu)*'
export const stoppedElsewhere = '*(Kullanıcı tarafından durduruldu)*'

const failure = '❌ **Hata:**'
/** Without empty lines: what stands behind one is the agent's own again. */
export const failedWith = (reason: string) => `${failure} ${reason.trim().replace(/\n\s*\n/g, '\n')}`

/** An answer that broke off, and could not be taken up again. */
export const resumeRefused = '❌ Devam ettirme hatası: '
export const resumeUnanswered = '❌ Ağ bağlantısı hatası: '
export const isFailedResume = (text: string) =>
  [resumeRefused, resumeUnanswered].some((words) => text.startsWith(words))

/**
 * Null for an answer that was finished. The last paragraph tells, because nothing else is kept of it, and an agent may
 * write about failures himself. Where there is nothing before a failure, all of it is one.
 */
export function endingOf({ text: written, canResume, can_resume }: ChatMessage): Ending | null {
  const text = written.trim()
  const lastWords = text.slice(text.lastIndexOf('\n\n') + 1).trim()
  if (lastWords === stoppedHere || lastWords === stoppedElsewhere) return 'stopped'
  if (canResume || can_resume) return 'brokenOff'
  return text.startsWith(failure) || lastWords.startsWith(failure) || isFailedResume(text) ? 'failed' : null
}
