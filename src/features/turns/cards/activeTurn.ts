import { promptsMatch } from '@/text/prompts/matching'
import { isTranscribingText } from '@/text/prompts/spokenPrompts'
import type { Attachment } from '@/wire/attachments'
import { answerBehind, answerCard, belongsToSubTask, isAnswer, isStreamingAnswer, promptCard } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import { isEmptyAnswer, mainStreamingAnswer } from './cards'
import { findPrompt, findSpokenPrompt, isAnswered } from './findPrompt'

type Neighbours = Pick<Workspace, 'attachments' | 'conversations' | 'queue' | 'reading' | 'turns'>

/**
 * Sees to it that a running turn of the open conversation has its two cards, whoever started it, and answers that of the
 * answer; null when another conversation is open.
 */
export function createActiveTurn(workspace: Neighbours) {
  const cards = () => workspace.conversations.messages.value

  function ensureActiveTurnInMessages(
    promptText = '',
    queueItemId: string | null = null,
    targetConvId: string | null = null,
    isVoice = false,
    attachments: Attachment[] = [],
    replyTo: ReplyTo | null = null,
  ): ChatMessage | null {
    const { attachments: files, conversations, reading, turns } = workspace
    const openId = conversations.activeConversationId.value
    const conversationId = targetConvId ?? openId
    if (!conversationId || (openId && openId !== conversationId)) return null

    const given = {
      text: promptText.trim(),
      attachments: attachments.map(files.cleanAttachmentItem),
      reply_to: replyTo,
    }
    const found = promptOf(given.text, queueItemId)
    if (found) complete(found, given)
    const prompt =
      found ??
      (given.text ? drawPrompt({ ...given, _isVoicePrompt: isVoice, _isHeard: !isVoice }, queueItemId) : undefined)
    const answer = answerOf(prompt, queueItemId)
    const kept = answer ? tidy(answer, conversationId) : drawAnswer(prompt, queueItemId)

    turns.showTurn()
    if (!reading.chatUserScrolledUp.value) reading.scrollChatToBottom(false)
    return kept
  }

  function promptOf(text: string, id: string | null): ChatMessage | undefined {
    const found = findPrompt(
      cards(),
      { id, text },
      {
        from: 'newest',
        matches: promptsMatch,
        among: (card) => !isAnswered(cards(), card),
      },
    )
    return found ?? adoptSpokenPrompt(text, id)
  }

  /** The newest spoken prompt whose words were missing: now they are known. */
  function adoptSpokenPrompt(text: string, id: string | null): ChatMessage | undefined {
    const card = findSpokenPrompt(cards(), { id, text })
    if (!card || !text) return card
    card.text = text
    delete card._isVoiceTranscribing
    card._isVoicePrompt = true
    if (id && (!card.id || card.id.startsWith('vreq_'))) card.id = id
    return card
  }

  function complete(card: ChatMessage, given: Pick<ChatMessage, 'text' | 'attachments' | 'reply_to'>) {
    const stillWaits = workspace.queue.messageQueue.value.some(({ id }) => id === card.id || id === card.queueId)
    if (card.isQueued && !stillWaits) card.isQueued = false
    delete card._isVoiceTranscribing
    if (!card.attachments?.length && given.attachments?.length) card.attachments = given.attachments
    card.reply_to ??= given.reply_to
    const isNewer = !card.text || isTranscribingText(card.text) || given.text.length >= card.text.length
    if (given.text && isNewer) card.text = given.text
  }

  const drawPrompt = (card: Partial<ChatMessage> & { text: string }, id: string | null) =>
    workspace.conversations.addCard(promptCard({ ...card, ...(id && { id }) }))

  function answerOf(prompt: ChatMessage | undefined, id: string | null): ChatMessage | undefined {
    const pairedId = id && `tovin_${id.replace('user_', '')}`
    const named = id && cards().find((card) => isAnswer(card) && (card.queueId === id || card.id === pairedId))
    return named || answerBehind(cards(), prompt)
  }

  function drawAnswer(prompt: ChatMessage | undefined, id: string | null): ChatMessage {
    const card = answerCard({ isParallel: cards().some(isStreamingAnswer), ...(id && { queueId: id }) })
    return workspace.conversations.addCard(card, prompt)
  }

  /** Several cards may have been drawn for the one turn: only the one that is written into stays. */
  function tidy(answer: ChatMessage, conversationId: string): ChatMessage {
    if (cards().filter(isStreamingAnswer).length < 2) return answer
    const main = mainStreamingAnswer(cards(), conversationId)
    const standsAlone = (card: ChatMessage) => card.isParallel || card.parallelConvId
    const isSpare = (card: ChatMessage) =>
      card !== main && isStreamingAnswer(card) && isEmptyAnswer(card) && !standsAlone(card)
    workspace.conversations.removeCards(isSpare)
    return main && !standsAlone(answer) && !belongsToSubTask(answer, conversationId) ? main : answer
  }

  return ensureActiveTurnInMessages
}
