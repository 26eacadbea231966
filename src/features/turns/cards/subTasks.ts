import { normalizePromptMatch } from '@/text/prompts/matching'
import { bearsId, isStreamingAnswer, promptBefore } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { RunningConversation } from '@/features/running/contract'
import { withoutAdditions } from './joining'

/** The turn runs because of this prompt. Words that were added to it here are not known there. */
export function isPromptOf(turn: RunningConversation | undefined, prompt: ChatMessage | undefined): boolean {
  if (!turn || !prompt) return false
  const words = normalizePromptMatch(turn.prompt)
  const isMeant = words !== '' && normalizePromptMatch(withoutAdditions(prompt.text, turn.prompt)) === words
  return bearsId(prompt, turn.firstPromptId) || isMeant
}

/** The sub-tasks that run beside a conversation, each with its answer, as far as nobody knows of the two yet. */
export function findSubTasks(
  cards: readonly ChatMessage[],
  conversationId: string,
  running: Readonly<Record<string, RunningConversation>>,
): Map<string, ChatMessage> {
  const found = new Map<string, ChatMessage>()
  const free = cards.filter((card) => isStreamingAnswer(card) && !card.parallelConvId)
  const own = running[conversationId]
  // One of them is the answer of the conversation's own turn.
  const isAllFound = () => free.length <= (own ? 1 : 0)
  if (isAllFound()) return found
  const known = new Set(cards.map(({ parallelConvId }) => parallelConvId))
  for (const [id, turn] of Object.entries(running)) {
    if (isAllFound()) break
    const isElsewhere = (turn.parentConversationId ?? conversationId) !== conversationId
    if (id === conversationId || isElsewhere || known.has(id)) continue
    // Its prompt has waited, and keeps its id. The same words may have been asked in another conversation, too.
    const isIts = (prompt: ChatMessage | undefined) =>
      turn.firstPromptId ? bearsId(prompt, turn.firstPromptId) : isPromptOf(turn, prompt) && !isPromptOf(own, prompt)
    const place = free.findLastIndex((answer) => isIts(promptBefore(cards, answer)))
    if (place >= 0) found.set(id, free.splice(place, 1)[0]!)
  }
  return found
}
