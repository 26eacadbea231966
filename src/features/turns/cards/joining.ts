import { sanitizeUserPromptText, withSubject } from '@/text/prompts/envelope'
import { attachmentNote, attachmentsMarker, replyMarker, requestEndTag } from '@/text/prompts/markers'
import { normalizePromptMatch } from '@/text/prompts/matching'
import type { TaskCardMeta } from '@/text/prompts/taskCard'
import { endTools } from '@/text/turns/toolCalls'
import {
  answerBehind,
  answerCard,
  bearsId,
  belongsToSubTask,
  isPrompt,
  isSentPrompt,
  isStreamingAnswer,
  promptBefore,
  promptCard,
  removeCards,
} from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import { isEmptyAnswer, mainStreamingAnswer } from './cards'
import type { Turns } from '../contract'
import { earlierThoughts } from '../text/thoughts'

export interface Addition {
  text: string
  reply: ReplyTo | null
  /** Written this moment: it is no card's yet, and stands there even if the prompt has the same words. */
  isNew?: boolean
}

/** The prompt that is being answered. Newer ones may stand below it, which sub-tasks answer. */
export const runningPrompt = (cards: readonly ChatMessage[], answer: ChatMessage | null | undefined) =>
  promptBefore(cards, answer) ?? cards.findLast(isSentPrompt)

const behindMark = (text: string) => `\n\n[Eklenen İstem]: ${withSubject(text)}`

/** Nothing is shown that follows one of these. */
const endOfWords = new RegExp([requestEndTag, attachmentsMarker, replyMarker, attachmentNote, '$'].join('|'))

function withAddition(prompt: string, text: string): string {
  // A quote in front of the words may hold the same marks.
  const quoteEnd = prompt.lastIndexOf('_END -->') + 1
  const end = quoteEnd + prompt.slice(quoteEnd).search(endOfWords)
  return prompt.slice(0, end).trimEnd() + behindMark(text) + prompt.slice(end)
}

/** The words of a prompt as the server knows them, without what was added below them here. */
export const withoutAdditions = (text: string, prompt: string | undefined) =>
  prompt && sanitizeUserPromptText(text).startsWith(sanitizeUserPromptText(prompt) + behindMark('')) ? prompt : text

/** The addition stands there already: a prompt of the same words that still waits is another one. */
export const hasJoined = (running: ChatMessage | undefined, text: string) =>
  Boolean(running?.text.includes(behindMark(text)))

/** The server may call a turn by what joined it last. Both texts are normalised. */
export const isCalled = (prompt: string, words: string) =>
  prompt === words || prompt.endsWith(normalizePromptMatch(behindMark(words)))

/**
 * A prompt has joined the running turn: its words stand below those of the prompt that is being answered, and the card
 * on which it waited goes. Answers the running prompt's card.
 */
export function addToPrompt(
  cards: ChatMessage[],
  answer: ChatMessage | null | undefined,
  { text: told, reply, isNew }: Addition,
) {
  const text = withSubject(told)
  const running = runningPrompt(cards, answer)
  if (!running) return undefined
  const words = normalizePromptMatch(text)
  const isItsOwn = (card: ChatMessage) =>
    // One that was answered long ago only happens to say the same.
    isPrompt(card) && card !== running && normalizePromptMatch(card.text) === words && !answerBehind(cards, card)
  if (text && !isNew && !hasJoined(running, text)) removeCards(cards, isItsOwn)
  if (text && (isNew || !withSubject(running.text).includes(text))) {
    running.text = running.text ? withAddition(running.text, text) : text
    const task = running.taskCardMeta as Partial<TaskCardMeta> | null | undefined
    if (task) task.userText = ((task.userText ?? '') + behindMark(text)).trim()
  }
  // An addition that names its own prompt quotes nothing.
  if (reply && !bearsId(running, reply.id)) running.reply_to = reply
  return running
}

/** Both the prompt and its addition may have drawn an answer card: the one with something in it goes on. */
export function keepOneAnswer(cards: ChatMessage[], conversationId: string | null | undefined) {
  const main = mainStreamingAnswer(cards, conversationId)
  removeCards(
    cards,
    (card) =>
      card !== main && isStreamingAnswer(card) && isEmptyAnswer(card) && !belongsToSubTask(card, conversationId),
  )
  return main
}

/** The answer goes on where it is; all that it holds stays. */
export function continueAnswer(card: ChatMessage) {
  card.isStreaming = card._isAppending = true
  if (!Object.keys(card.thoughtsByStep ?? {}).length) card.thoughtsByStep = earlierThoughts(card)
  endTools(card, 'DONE')
}

/** The same for a prompt that this device adds: cards that are missing are made. Answers the prompt's card. */
export function joinCards(
  cards: ChatMessage[],
  addition: Addition,
  conversationId: string | null,
  turnOf = conversationId,
): ChatMessage {
  const add = (card: ChatMessage) => cards[cards.push(card) - 1]!
  const beside = turnOf !== conversationId && cards.findLast(({ parallelConvId }) => parallelConvId === turnOf)
  const joined = beside && addToPrompt(cards, beside, addition)
  if (joined) {
    continueAnswer(beside)
    return joined
  }
  const { text, reply } = addition
  const running = mainStreamingAnswer(cards, conversationId)
  const prompt = addToPrompt(cards, running, addition) ?? add(promptCard({ text, reply_to: reply }))
  continueAnswer(keepOneAnswer(cards, conversationId) ?? add(answerCard()))
  return prompt
}

export const createJoining = (workspace: Pick<Workspace, 'conversations'>): Pick<Turns, 'joinRunningTurn'> => ({
  joinRunningTurn(addition, turnOf) {
    const { activeConversationId, changeCards } = workspace.conversations
    return changeCards((cards) => joinCards(cards, addition, activeConversationId.value, turnOf))
  },
})
