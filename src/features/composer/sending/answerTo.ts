import { answerCard, isAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'

const SHORTEST_REPEATED_ANSWER = 15

/**
 * The empty answer to a prompt that has just left. It remembers the steps and the earlier answers that the agent may
 * repeat, so that they can be told from what is new.
 */
export function answerTo(promptId: string, cards: readonly ChatMessage[], isWithoutContext: boolean): ChatMessage {
  const answers = cards.filter(isAnswer)
  const finished = answers.filter(({ isStreaming }) => !isStreaming).map(({ text }) => (text ?? '').trim())
  return answerCard({
    isParallel: answers.some(({ isStreaming }) => isStreaming),
    queueId: promptId,
    _createdAtMs: Date.now(),
    _baselineStepMax: isWithoutContext ? -1 : highestStep(cards),
    _priorTovinTexts: [...new Set(finished.filter(({ length }) => length >= SHORTEST_REPEATED_ANSWER))],
    _replayGuardBuf: '',
    _replayGuardPassthrough: false,
  })
}

const highestStep = (cards: readonly ChatMessage[]) =>
  cards.reduce((highest, { id }) => Math.max(highest, Number(/^step_(\d+)$/.exec(id)?.[1] ?? -1)), -1)
