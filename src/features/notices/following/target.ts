/** The place that a notice is about. */
export interface NotificationPayload {
  projectId: string | null
  subprojectId: string | null
  conversationId: string | null
  messageId: string | null
  /** How the prompt begins that was answered. */
  promptPrefix: string
}

export const ENCODED = 'TOVIN_NOTIF::'
export const SEPARATOR = ':::'
const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i

type Fields = Record<string, unknown>

/**
 * Reads a target in any form in which one was ever handed out. What is left in the end is the id of a conversation or
 * of a message, and only the list of conversations can tell which.
 */
export function decodeNotificationPayload(
  raw: unknown,
  isConversation: (id: string) => boolean = () => false,
): NotificationPayload | null {
  if (!raw) return null
  if (typeof raw === 'object') return fromFields(raw as Fields)
  const text = String(raw).trim()
  const encoded = text.startsWith(ENCODED) ? parseRecord(fromBase64(text.replace(ENCODED, ''))) : null
  if (encoded) return fromFields(encoded)
  if (text.includes(SEPARATOR)) return fromParts(text.split(SEPARATOR))
  const record = text.startsWith('{') && text.endsWith('}') ? parseRecord(text) : null
  if (record) return fromFields(record)
  const isKnown = text.startsWith('conv_') || UUID.test(text) || text.includes('-part-')
  return isKnown || text.startsWith('reels-catalog') || isConversation(text)
    ? fromParts([null, null, text])
    : fromParts([null, null, null, text])
}

const fromParts = ([project, subproject, conversation, message]: (string | null)[]): NotificationPayload => ({
  projectId: project || null,
  subprojectId: subproject || null,
  conversationId: conversation || null,
  messageId: message || null,
  promptPrefix: '',
})

function fromFields(fields: Fields): NotificationPayload {
  const first = (...names: string[]) => {
    const value = names.map((name) => fields[name]).find(isIdOrText)
    return value === undefined ? null : String(value)
  }
  return {
    projectId: first('projectId', 'project_id'),
    subprojectId: first('subprojectId', 'subproject_id'),
    conversationId: first('conversationId', 'conversation_id', 'conv_id', 'target_conv_id'),
    messageId: first('messageId', 'message_id'),
    promptPrefix: (first('promptPrefix', 'prompt_prefix', 'text_prefix') ?? '').trim(),
  }
}

const isIdOrText = (value: unknown) => Boolean(value) && ['string', 'number'].includes(typeof value)

/** Whether there is anywhere to go. What was a target once but cannot be read is left as the id of a message. */
export const leadsSomewhere = (place: NotificationPayload) =>
  Object.values(place).some(Boolean) && !/^(?:TOVIN_NOTIF::|\{)/.test(place.messageId ?? '')

function fromBase64(text: string): string {
  try {
    const bytes = Uint8Array.from(atob(text.replaceAll(/\s/g, '')), (letter) => letter.charCodeAt(0))
    return new TextDecoder().decode(bytes)
  } catch {
    return ''
  }
}

function parseRecord(text: string): Fields | null {
  try {
    const value: unknown = JSON.parse(text)
    return value && typeof value === 'object' && !Array.isArray(value) ? (value as Fields) : null
  } catch {
    return null
  }
}
