import { reactive, toRaw } from 'vue'
import { isStreamingAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Turns } from '../contract'
import { continueText, textBefore } from './heardText'
import { earlierAnswers, passGuard, releaseGuard, withoutRepeats } from './replayGuard'
import { createTextBuffer, lastLine } from './textBuffer'

export type AnswerText = ReturnType<typeof createAnswerText>

/** The way of streamed text into its card: through the replay guard, then through the buffer. */
export function createAnswerText(
  workspace: Pick<Workspace, 'conversations' | 'reading'>,
  heardText: (conversationId: string) => string | undefined,
) {
  const buffer = createTextBuffer((conversationId) => {
    const { conversations, reading } = workspace
    reading.handleStreamingScrollUpdate(conversationId ?? conversations.activeConversationId.value)
  })
  const earlierThan = (card?: ChatMessage | null) => () => earlierAnswers(workspace.conversations.messages.value, card)

  /** Shows a piece of an answer, unless it may still turn out to repeat an earlier one. Answers whether it shows. */
  function stream(card: ChatMessage, piece: string, conversationId?: string | null): boolean {
    const text = passGuard(card, newIn(card, piece), earlierThan(card))
    buffer.add(card, text, conversationId)
    return text !== ''
  }

  /** The server's account of an answer and what was heard of it: either may have come further. */
  function bringTogether(card: ChatMessage, written: string, heard: string | undefined): string {
    const text = withoutRepeats(continueText(written, heard), earlierThan(card)())
    card._ahead = text && heard !== undefined && written.startsWith(heard) ? written.slice(heard.length) : ''
    return text
  }

  function newIn(card: ChatMessage, piece: string): string {
    const ahead = card._ahead
    if (!ahead) return piece
    const isKnown = ahead.startsWith(piece) || piece.startsWith(ahead)
    card._ahead = isKnown ? ahead.slice(piece.length) : ''
    return isKnown ? piece.slice(ahead.length) : piece
  }

  /** The card gets no more pieces for now: all that was held back or waits stands in it afterwards. */
  function settle(card: ChatMessage, conversationId?: string | null) {
    buffer.add(card, releaseGuard(card, earlierThan(card)), conversationId)
    buffer.flush(card)
  }

  /**
   * What the server had written of an answer when it was asked. Pieces that still wait are a part of it, and what was
   * heard since follows behind.
   */
  function mergeWritten(card: ChatMessage, written: string, conversationId: string) {
    const own = bringTogether(card, written, heardText(conversationId))
    if (!own) return
    buffer.flush(card)
    const text = textBefore(own, card.text) + own + lastLine(card)
    Object.assign(card, { text, _replayGuardBuf: '', _replayGuardPassthrough: true })
  }

  /** While a transcript is on its way, its running answers go on. */
  function catchUpAnswers(conversationId: string) {
    const running = toRaw(workspace.conversations.messages.value).filter(isStreamingAnswer)
    for (const card of running.map((one) => reactive(one))) {
      const heard = heardText(card.parallelConvId ?? conversationId)
      // An empty card beside others may be that of a sub-task.
      const isOwn = running.length === 1 || card.text !== '' || card.parallelConvId
      if (isOwn) card.text = bringTogether(card, card.text, heard)
    }
  }

  const operations = {
    catchUpAnswers,
    applyStreamingTextDelta: buffer.add,
    flushStreamingTextDelta: buffer.flush,
    stripReplayedPriorTovinText: (text, card) => withoutRepeats(text, earlierThan(card)()),
  } satisfies Partial<Turns>

  return { stream, settle, mergeWritten, operations }
}
