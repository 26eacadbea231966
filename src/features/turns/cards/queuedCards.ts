import { normalizePromptMatch } from '@/text/prompts/matching'
import { taskCardOf } from '@/text/prompts/taskCard'
import { awaitsWords } from '@/text/prompts/spokenPrompts'
import { type Attachment, isLocalFile } from '@/wire/attachments'
import { bearsId, isPrompt, waitingCard } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'

/** The server may not have stored a prompt yet that has just been queued here. */
const STORED_AFTER_MS = 45_000

const isListed = (queue: QueueItem[], card: ChatMessage) => queue.some(({ id }) => bearsId(card, id))

type Clean = (attachment: Attachment) => Attachment

/**
 * Gives every waiting prompt its one card. Cards and entries belong together by id; words decide for cards without an
 * entry. The queue is the merged one: an edit that the server has not heard of yet stands in it already.
 */
export function showQueue(cards: readonly ChatMessage[], queue: QueueItem[], clean: Clean): readonly ChatMessage[] {
  let shown = cards
  for (const item of queue) {
    const text = normalizePromptMatch(item.text)
    const named = shown.filter((card) => isPrompt(card) && bearsId(card, item.id))
    const alike = shown.filter(
      (card) => card.isQueued && text && normalizePromptMatch(card.text) === text && !isListed(queue, card),
    )
    const [card, ...copies] = [...named, ...alike]
    if (card) updateCard(card, item, clean)
    else shown = [...shown, cardOf(item, clean)]
    if (copies.length) shown = shown.filter((one) => !copies.includes(one))
  }
  return inOrderOf(queue, shown)
}

/** The waiting cards take each other's places until they stand as they will run. */
function inOrderOf(queue: QueueItem[], cards: readonly ChatMessage[]): readonly ChatMessage[] {
  const waiting = queue.flatMap(({ id }) => cards.find((card) => isPrompt(card) && bearsId(card, id)) ?? [])
  const isInOrder = waiting.every((card, index) => !index || cards.indexOf(waiting[index - 1]!) < cards.indexOf(card))
  if (isInOrder) return cards
  const next = waiting.values()
  return cards.map((card) => (waiting.includes(card) ? next.next().value! : card))
}

function cardOf(item: QueueItem, clean: Clean): ChatMessage {
  const card = waitingCard({ ...item, attachments: (item.attachments ?? []).map(clean) })
  return { ...card, ...taskCardOf(card), _isHeard: true }
}

function updateCard(card: ChatMessage, item: QueueItem, clean: Clean) {
  card.isQueued = true
  card.id = card.queueId = item.id
  if (item.text) card.text = item.text
  if (item.is_edited) card._isEdited = true
  if (!awaitsWords(item)) delete card._isVoiceTranscribing
  takeFiles(card, item, clean)
}

/** A device's own addresses open nothing elsewhere: what is still on its way stays on the card as it stands there. */
export function takeFiles(card: ChatMessage, { attachments }: QueueItem, clean: Clean) {
  const isOnItsWay = card.attachments?.length && attachments?.some(isLocalFile)
  if (attachments && !isOnItsWay) card.attachments = attachments.map(clean)
}

interface Queue {
  queue: QueueItem[]
  runningPrompt: string | undefined
  isQueued: (card: ChatMessage) => boolean
  now: number
}

/** Cards that wait for nothing any more become ordinary prompts, or go where their prompt has another card. */
export function releaseStarted(
  cards: readonly ChatMessage[],
  { queue, runningPrompt, isQueued, now }: Queue,
): ChatMessage[] {
  const running = normalizePromptMatch(runningPrompt)
  const waiting = new Set(cards.filter(isQueued))
  const isYoung = (card: ChatMessage) => now - Date.parse(card.created_at ?? '') < STORED_AFTER_MS

  return cards.filter((card) => {
    if (!waiting.has(card) || isListed(queue, card)) return true
    const text = normalizePromptMatch(card.text)
    const isRunning = text !== '' && text === running
    if (!isRunning && isYoung(card)) return true
    const hasOtherCard = cards.some(
      (other) => isPrompt(other) && !waiting.has(other) && normalizePromptMatch(other.text) === text,
    )
    if (hasOtherCard) return false
    waiting.delete(card)
    card.isQueued = false
    if (isRunning) delete card.queueId
    return true
  })
}
