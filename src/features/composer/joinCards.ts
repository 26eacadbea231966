import { normalizePromptMatch } from '@/text/matching'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import type { ToolCall } from '@/wire/tasks'
import { nextStamp } from './cards'

interface Joining {
  text: string
  reply: ReplyTo | null
}

/**
 * Shows that a prompt has joined the running turn: its words stand below those of the prompt that is being answered,
 * and the answer goes on in its card. Answers the prompt's card.
 */
export function joinCards(cards: ChatMessage[], { text, reply }: Joining): ChatMessage {
  const running = cards.findLast(({ sender, isQueued }) => sender === 'user' && !isQueued)
  const card = running ?? newCard(cards, { sender: 'user', text })
  if (running && text && !running.text.includes(text))
    running.text = running.text ? `${running.text}\n\n[Eklenen İstem]: ${text}` : text
  if (reply) card.reply_to = reply
  if (text) removeCards(cards, (other, next) => other !== card && isSamePrompt(other, text) && next?.sender !== 'tovin')
  dropEmptyAnswers(cards)
  continueAnswer(cards)
  return card
}

function newCard(cards: ChatMessage[], card: Omit<ChatMessage, 'id'>): ChatMessage {
  const stamp = nextStamp()
  cards.push({ id: `${card.sender}_${stamp}`, created_at: new Date(stamp).toISOString(), ...card })
  return cards.at(-1)!
}

/** One that was answered long ago only happens to say the same. */
const isSamePrompt = (card: ChatMessage, text: string) =>
  card.sender === 'user' && normalizePromptMatch(card.text) === normalizePromptMatch(text)

function removeCards(cards: ChatMessage[], isSurplus: (card: ChatMessage, next?: ChatMessage) => boolean) {
  for (let index = cards.length - 1; index >= 0; index--)
    if (isSurplus(cards[index]!, cards[index + 1])) cards.splice(index, 1)
}

const isStreaming = (card: ChatMessage) => card.sender === 'tovin' && Boolean(card.isStreaming)
const hasProgress = (card: ChatMessage) => Boolean(card.text || card.thought || card.toolCalls?.length)

/** Of several answers that stream, those that have said nothing yet go; one always stays. */
function dropEmptyAnswers(cards: ChatMessage[]) {
  const streaming = cards.filter(isStreaming)
  const kept = streaming.find(hasProgress) ?? streaming[0]
  removeCards(cards, (card) => isStreaming(card) && card !== kept && !hasProgress(card))
}

function continueAnswer(cards: ChatMessage[]) {
  const answer = cards.findLast(isStreaming)
  if (!answer) {
    const fresh = { text: '', thought: '', toolCalls: [], isStreaming: true, _isAppending: true }
    return void newCard(cards, { sender: 'tovin', ...fresh })
  }
  answer._isAppending = true
  if (answer.text && !answer.text.endsWith('\n\n')) answer.text = `${answer.text.trimEnd()}\n\n`
  const hasSteps = Object.keys(answer.thoughtsByStep ?? {}).length > 0
  if (answer.thought && !hasSteps) answer.thoughtsByStep = { 0: answer.thought }
  endTools(answer, 'DONE')
}

/** What the answer was doing has ended, whichever way. */
export function endTools(answer: ChatMessage, state: ToolCall['state']) {
  for (const tool of answer.toolCalls ?? []) if (tool.state === 'running' || tool.state === 'ACTIVE') tool.state = state
}
