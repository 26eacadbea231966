import { withoutComments } from '@/text/prompts/envelope'
import type { ChatMessage, ScrollState } from '@/wire/conversations'
import type { Sender } from '@/wire/prompts'

const PREFIX_LENGTH = 60
const BEGINNING_LENGTH = 45

/** What is known of a message whose card may have got another id since. */
export interface MessageReference {
  id?: string | null
  textPrefix?: string | null
  sender?: Sender | null
  index?: number | null
}

/** Finds a message by its id, else by how it begins (the latest of several), else by its place. */
export function findMessage(messages: readonly ChatMessage[], reference: MessageReference): ChatMessage | null {
  const { id, textPrefix, sender, index } = reference
  const isBySender = (message: ChatMessage) => !sender || message.sender === sender
  const isCandidate = (message: ChatMessage) => !message.isQueued && isBySender(message)

  const named = id ? messages.find((message) => message.id === id) : undefined
  if (named && isBySender(named)) return named
  const prefix = wordsOf(textPrefix, sender).slice(0, PREFIX_LENGTH)
  for (const isAlike of prefix ? [beginsWith, isRelated] : []) {
    const alike = messages.findLast(
      (message) => isCandidate(message) && isAlike(wordsOf(message.text, message.sender), prefix),
    )
    if (alike) return alike
  }
  const placed = typeof index === 'number' ? messages[index] : undefined
  return placed && isCandidate(placed) ? placed : null
}

/** The server writes the same before many prompts, and nothing before an answer, which may be long. */
const wordsOf = (text: string | null | undefined, sender: Sender | null | undefined) =>
  sender === 'tovin' ? (text ?? '').trim() : withoutComments(text)

const beginsWith = (text: string, prefix: string) => text.startsWith(prefix)

/** Something was put before the text, or it has been changed behind its beginning. */
const isRelated = (text: string, prefix: string) =>
  text !== '' && (text.includes(prefix) || prefix.includes(text.slice(0, BEGINNING_LENGTH)))

export const messageOf = (state: ScrollState): MessageReference => ({
  id: state.last_message_id,
  textPrefix: state.last_message_text_prefix,
  sender: state.last_message_sender,
  index: state.last_message_index,
})

const STORED_PREFIX_LENGTH = 80

/** So much of a message's text is kept to find it again. */
export const prefixOf = (text: string | null | undefined, sender: Sender = 'user') =>
  wordsOf(text, sender).slice(0, STORED_PREFIX_LENGTH) || null
