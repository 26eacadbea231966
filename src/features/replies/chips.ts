import { sanitizeUserPromptText } from '@/text/prompts/envelope'
import { cleanReplyContextText, shortened, withoutTerminalBanners } from '@/text/prompts/replyContext'
import { isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import type { ReplyChip } from './contract'

const SNIPPET_LENGTH = 55
const PREFIX_LENGTH = 80
const LONG_ENOUGH_TO_EQUAL = 25
const LONG_ENOUGH_TO_BEGIN = 40

/** A prompt that answers a message, and its place among the cards. */
export interface WrittenReply {
  prompt: ChatMessage
  reply: ReplyTo
  index: number
}

export const writtenReplies = (messages: readonly ChatMessage[]): WrittenReply[] =>
  messages.flatMap((prompt, index) =>
    isPrompt(prompt) && prompt.reply_to ? [{ prompt, reply: prompt.reply_to, index }] : [],
  )

/**
 * The replies to a message, which stands at the given place; at -1 when it is none of the cards. Answers of different
 * conversations may have the same id: a reply that quotes another conversation means none of this one's.
 */
export function chipsOf(
  target: ChatMessage,
  place: number,
  replies: WrittenReply[],
  isFromElsewhere: (reply: ReplyTo) => boolean,
): ReplyChip[] {
  const later = replies.filter(({ index, reply }) => index > place && !isFromElsewhere(reply))
  if (!target.id || !later.length) return []
  const text = place < 0 ? '' : cleanReplyContextText(target.text)
  return later.flatMap(({ prompt, reply }) => {
    const words = sanitizeUserPromptText(prompt.text).trim()
    // A prompt that joined the turn stands in its card already.
    const hasJoined = words !== '' && text.includes(words)
    const isMeant = reply.id === target.id || quotes(reply, text)
    return isMeant && !hasJoined ? [{ id: prompt.id, snippet: shortened(words, SNIPPET_LENGTH) || 'Yanıt İstemi' }] : []
  })
}

/** The message may have got another id since it was quoted: then its words tell. */
function quotes({ text_prefix, snippet }: ReplyTo, text: string): boolean {
  const prefix = text.length >= LONG_ENOUGH_TO_EQUAL ? text.slice(0, PREFIX_LENGTH) : ''
  if (prefix && text_prefix) {
    const quoted = withoutTerminalBanners(text_prefix.trim())
    if (quoted.length < LONG_ENOUGH_TO_EQUAL) return false
    const areLong = Math.min(quoted.length, prefix.length) >= LONG_ENOUGH_TO_BEGIN
    return quoted === prefix || (areLong && (quoted.startsWith(prefix) || prefix.startsWith(quoted)))
  }
  const quoted = (snippet ?? '')
    .replace(/^⚙\uFE0F? ?\*Terminal.*?tamamlandı\.\*/, '')
    .replace(/\.\.\.$/, '')
    .trim()
  return quoted.length >= LONG_ENOUGH_TO_EQUAL && text.includes(quoted)
}
