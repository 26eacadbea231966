import { normalizePromptMatch } from '@/text/prompts/matching'
import { answerCard, isAnswer, isPrompt, promptCard } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { OutboxEntry } from '@/features/delivery/contract'

/** Clocks differ a little. */
const TOLERANCE_MS = 1000

/**
 * The cards of prompts that are still on their way to the server, which therefore has them in no transcript. Those on
 * screen are kept; after a reload they are drawn anew.
 */
export function undeliveredCards(
  waiting: OutboxEntry[],
  shown: readonly ChatMessage[],
  stored: readonly ChatMessage[],
  timeOf: (isoTime: string | undefined) => number,
): ChatMessage[] {
  const hasArrived = ({ payload, sentAt }: OutboxEntry) =>
    stored.some(
      (card) =>
        card.id === payload.item_id ||
        (isPrompt(card) &&
          normalizePromptMatch(card.text) === normalizePromptMatch(payload.prompt) &&
          timeOf(card.created_at) >= sentAt - TOLERANCE_MS),
    )
  return waiting
    .filter((entry) => entry.payload.action === 'send' && !hasArrived(entry))
    .flatMap((entry) => cardsOnScreen(entry, shown) ?? cardsOf(entry))
}

function cardsOnScreen({ payload }: OutboxEntry, shown: readonly ChatMessage[]): ChatMessage[] | undefined {
  const place = shown.findIndex(({ id }) => id === payload.item_id)
  if (place < 0) return undefined
  return shown.slice(place, place + 2).filter((card, index) => index === 0 || isAnswer(card))
}

function cardsOf({ payload, sentAt }: OutboxEntry): ChatMessage[] {
  const { item_id = `user_${sentAt}`, prompt: text, attachments, reply_to } = payload
  const created_at = new Date(sentAt).toISOString()
  return [
    promptCard({ id: item_id, text, attachments, reply_to, created_at }),
    answerCard({ id: item_id.replace('user_', 'tovin_'), queueId: item_id, created_at }),
  ]
}
