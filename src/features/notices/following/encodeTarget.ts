import { ENCODED, type NotificationPayload, SEPARATOR } from './target'

/** Half an emoji, which is left where a text was cut. It cannot be written as UTF-8. */
const brokenLetter = /\p{Surrogate}/u

/** Writes a target for a notice to carry along. */
export function encodeNotificationPayload(place: NotificationPayload): string {
  const ids = [place.projectId, place.subprojectId, place.conversationId, place.messageId]
  const isBroken = brokenLetter.test([...ids, place.promptPrefix].join(' '))
  return isBroken ? ids.map((id) => id ?? '').join(SEPARATOR) : ENCODED + toBase64(JSON.stringify(inOrder(place)))
}

const inOrder = ({ projectId, subprojectId, conversationId, messageId, promptPrefix }: NotificationPayload) => ({
  projectId,
  subprojectId,
  conversationId,
  messageId,
  promptPrefix,
})

const toBase64 = (text: string) =>
  btoa(Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''))
