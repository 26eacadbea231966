import { normalizePromptMatch } from '@/text/prompts/matching'
import { taskCardOf } from '@/text/prompts/taskCard'
import { isSyntheticToolText } from '@/text/turns/toolStatus'
import { bearsId, isAnswer, isPrompt, isSentPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ToolCall } from '@/wire/tasks'

/**
 * The cards of a stored transcript. The server may hold a prompt twice, and an answer in several pieces: each becomes
 * one card.
 */
export function collapseTranscript(stored: ChatMessage[]): ChatMessage[] {
  const cards: ChatMessage[] = []
  const ids = new Set<string>()
  for (const message of stored) {
    const card = cardOf(message)
    const last = cards.at(-1)
    if (isPrompt(card) && isPrompt(last) && isRepeated(card, last)) continue
    if (isAnswer(card) && isAnswer(last)) {
      continueAnswer(last, card)
      continue
    }
    // An answer is named after its last step, and where prompts run without context each counts its steps anew.
    if (ids.has(card.id)) card.id += `_${cards.length}`
    ids.add(card.id)
    cards.push(card)
  }
  return cards
}

const cardOf = (message: ChatMessage): ChatMessage => ({
  ...message,
  text: isAnswer(message) && isSyntheticToolText(message.text) ? '' : (message.text ?? ''),
  canResume: Boolean(message.canResume || message.can_resume),
  showThought: false,
  showTools: false,
  isQueued: false,
  ...(isPrompt(message) && taskCardOf(message)),
})

/** The cards of prompts that left while the server was putting a transcript together, and so may be missing in it. */
export function askedSince(
  time: number,
  shown: readonly ChatMessage[],
  stored: readonly ChatMessage[],
  timeOf: (isoTime: string | undefined) => number,
): ChatMessage[] {
  const askedAt = (card: ChatMessage) => Date.parse(card.created_at ?? '')
  const first = shown.findIndex((card) => isSentPrompt(card) && askedAt(card) >= time)
  if (first < 0) return []

  /** The same words may have been asked and answered long before. */
  function isStored(prompt: ChatMessage, task: string | undefined): boolean {
    const words = normalizePromptMatch(prompt.text)
    return stored.some((card, place) => {
      if (!isPrompt(card)) return false
      if (bearsId(prompt, card.id)) return true
      const answer = stored[place + 1]
      if (task && answer?.db_task_id === task) return true
      const isRecent = !answer || answer.isStreaming || timeOf(answer.finished_at_iso) >= askedAt(prompt)
      return isRecent && normalizePromptMatch(card.text) === words
    })
  }

  let isMissing = false
  return shown.slice(first).filter((card, index, cards) => {
    if (isPrompt(card)) isMissing = !card.isQueued && !isStored(card, cards[index + 1]?.dbTaskId)
    return isMissing
  })
}

/** The server keeps what was said, and not that it was spoken or changed. */
export function keepMarks(shown: readonly ChatMessage[], stored: ChatMessage[]) {
  for (const mark of ['_isVoicePrompt', '_isEdited'] as const) {
    const marked = new Set(shown.flatMap((card) => (card[mark] ? signOf(card) : [])))
    if (!marked.size) continue
    for (const card of stored) if (isPrompt(card) && marked.has(signOf(card))) card[mark] = true
  }
}

/** Files alone have no words. */
const signOf = ({ text, attachments = [] }: ChatMessage) =>
  normalizePromptMatch(text) || attachments.map(({ url }) => url).join()

const isRepeated = ({ text }: ChatMessage, last: ChatMessage) => text.trim() !== '' && text.trim() === last.text.trim()

function continueAnswer(answer: ChatMessage, piece: ChatMessage) {
  answer.text = longer(answer.text, piece.text)
  answer.thought = longer(answer.thought, piece.thought)
  if (answer.isStreaming || piece.isStreaming) {
    answer.isStreaming = true
    delete answer.duration
  } else if (piece.duration) answer.duration = piece.duration
  if (piece.model) answer.model = piece.model
  answer.canResume = piece.canResume
  const known = new Set(answer.toolCalls?.map(signatureOf))
  const added = piece.toolCalls?.filter((call) => !known.has(signatureOf(call))) ?? []
  if (added.length) answer.toolCalls = [...(answer.toolCalls ?? []), ...added]
}

const longer = (one = '', other = '') => (other && other.length >= one.length ? other : one)

const signatureOf = (call: ToolCall & { id?: string | number }) =>
  call.id ? String(call.id) : `${call.name}:${JSON.stringify(call.parameters ?? call.args ?? '')}`
