import { isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'

/** Which prompt each answer belongs to. Prompts that wait stand apart from that. */
export interface Links {
  answerOf: Map<string, ChatMessage>
  promptOf: Map<string, ChatMessage>
}

export function linkTurns(messages: readonly ChatMessage[], isQueued: (message: ChatMessage) => boolean): Links {
  const links: Links = { answerOf: new Map(), promptOf: new Map() }
  let prompt: ChatMessage | undefined
  for (const message of messages) {
    if (isPrompt(message)) {
      if (!isQueued(message)) prompt = message
    } else if (prompt) {
      links.promptOf.set(message.id, prompt)
      if (!links.answerOf.has(prompt.id)) links.answerOf.set(prompt.id, message)
    }
  }
  return links
}

/**
 * The seconds between a prompt and its answer, in tenths: cards that were drawn together lie a moment apart. Not a number
 * where a time is missing.
 */
export const secondsBetween = (prompt: ChatMessage | null, answer: ChatMessage | null) =>
  Math.round((Date.parse(answer?.created_at ?? '') - Date.parse(prompt?.created_at ?? '')) / 100) / 10
