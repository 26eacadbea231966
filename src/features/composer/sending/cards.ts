import { nextStamp } from '@/platform/ids'
import { type TaskCardMeta, taskCardOf } from '@/text/prompts/taskCard'
import type { Attachment } from '@/wire/attachments'
import { isAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import { emptyAnswer } from '@/wire/emptyAnswer'
import type { QueueItem, ReplyTo } from '@/wire/prompts'

/** A prompt as it left its sender: trimmed, its files uploaded. */
export interface CardContent {
  text: string
  attachments: Attachment[]
  reply: ReplyTo | null
  isVoice?: boolean
  taskCard?: Partial<TaskCardMeta> | null
}

const SHORTEST_REPEATED_ANSWER = 15

const isoTime = (milliseconds: number) => new Date(milliseconds).toISOString()

export function promptCard({ text, attachments, reply, isVoice = false, taskCard }: CardContent): ChatMessage {
  const stamp = nextStamp()
  return {
    id: `user_${stamp}`,
    sender: 'user',
    text,
    attachments,
    reply_to: reply,
    _isVoicePrompt: isVoice,
    ...taskCardOf(text, taskCard),
    created_at: isoTime(stamp),
  }
}

/**
 * The empty answer that its text will stream into. It remembers the steps and the earlier answers that the agent may
 * repeat, so that they can be told from what is new.
 */
export function answerCard(promptId: string, cards: ChatMessage[], isWithoutContext: boolean): ChatMessage {
  const stamp = nextStamp()
  const answers = cards.filter(isAnswer)
  const finished = answers.filter(({ isStreaming }) => !isStreaming).map(({ text }) => (text ?? '').trim())
  return {
    ...emptyAnswer(stamp),
    isParallel: answers.some(({ isStreaming }) => isStreaming),
    queueId: promptId,
    _createdAtMs: stamp,
    _baselineStepMax: isWithoutContext ? -1 : highestStep(cards),
    _priorTovinTexts: [...new Set(finished.filter(({ length }) => length >= SHORTEST_REPEATED_ANSWER))],
    _replayGuardBuf: '',
    _replayGuardPassthrough: false,
  }
}

const highestStep = (cards: ChatMessage[]) =>
  cards.reduce((highest, { id }) => Math.max(highest, Number(/^step_(\d+)$/.exec(id)?.[1] ?? -1)), -1)

export function queuedCard(item: QueueItem): ChatMessage {
  return {
    id: item.id,
    queueId: item.id,
    sender: 'user',
    text: item.text,
    attachments: item.attachments,
    reply_to: item.reply_to,
    isQueued: true,
    _isVoicePrompt: item._isVoicePrompt,
    created_at: String(item.created_at),
  }
}
