import { reactive, watch } from 'vue'
import { readPlace } from '@/platform/storage'
import { isSentPrompt, isStreamingAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { AnswerRoom } from './answerRoom'
import type { HeldAtTop, LockedPrompt, Reading } from '../contract'
import { findMessage, prefixOf } from '../prompts/findMessage'
import type { SavedPositions } from '../position/savedPositions'

export type PromptLock = ReturnType<typeof createPromptLock>

type Neighbours = Pick<Workspace, 'conversations' | 'running' | 'screens'>

const UNREAD_FROM_HERE = 'Buradan aşağısı okunmadı'

const nothing: Readonly<HeldAtTop> = { prompt: null, isPaused: false, spacer: 0, bookmark: null }
const noPrompt: LockedPrompt = { id: null, text: null }

/**
 * Which prompt a conversation holds at the top of the chat, because its answer has not been read. While it does, and
 * while it is paused, the chat does not follow what arrives at its end.
 */
export function createPromptLock(workspace: Neighbours, positions: SavedPositions, room: AnswerRoom) {
  const records: Record<string, HeldAtTop> = reactive({})

  const openId = () => workspace.conversations.activeConversationId.value
  const cards = () => workspace.conversations.messages.value

  const heldAtTop = (conversationId: string | null | undefined) => records[conversationId ?? ''] ?? nothing

  /** The one writer. */
  function hold(conversationId: string, what: Partial<HeldAtTop>) {
    records[conversationId] ??= { ...nothing }
    Object.assign(records[conversationId], what)
  }

  const lock = (conversationId: string, prompt: LockedPrompt) => hold(conversationId, { prompt, isPaused: true })
  const unlock = (conversationId: string) => hold(conversationId, { prompt: null, isPaused: false })

  function finalizeStreamingTopLockSpacer(conversationId: string | null = null) {
    const id = conversationId ?? openId()
    const { spacer } = heldAtTop(id)
    if (!id || !spacer) return
    if (id === openId()) room.absorbSpace(spacer)
    hold(id, { spacer: 0 })
  }

  function setBookmark(conversationId: string, msgId: string, isOngoingPin = false) {
    const bookmark = { msgId, isOngoingPin, label: UNREAD_FROM_HERE, createdAt: Date.now() }
    hold(conversationId, { bookmark })
  }

  const lockedPrompt = (conversationId: string): LockedPrompt => heldAtTop(conversationId).prompt ?? noPrompt

  /** The server's transcript has its own ids for what this page has drawn. */
  function followNewId(conversationId: string, id: string) {
    const { prompt, bookmark } = heldAtTop(conversationId)
    if (!prompt || prompt.id === id) return
    hold(conversationId, { prompt: { ...prompt, id } })
    if (bookmark?.isOngoingPin) hold(conversationId, { bookmark: { ...bookmark, msgId: id } })
  }

  /** It comes anew just after an answer has ended, which is when a mark is set: that one stays above its prompt. */
  const followTranscript = () =>
    watch(workspace.conversations.messages, (now, before) => {
      const id = openId()
      const { bookmark } = heldAtTop(id)
      const marked = bookmark && before.find((card) => card.id === bookmark.msgId)
      const same = marked && findMessage(now, { id: marked.id, textPrefix: prefixOf(marked.text), sender: 'user' })
      if (same) hold(id!, { bookmark: { ...bookmark, msgId: same.id } })
    })

  function resolveLockedPromptMsg(conversationId: string | null = null): ChatMessage | null {
    const of = conversationId ?? openId()
    if (!of) return null
    const { id, text } = lockedPrompt(of)
    const saved = positions.getSavedScrollAnchorForActiveConv(of)
    return findMessage(cards(), {
      id: id ?? saved?.first_ongoing_msg_id,
      textPrefix: text ?? (saved?.first_unseen_prompt_text || saved?.first_ongoing_prompt_text),
      sender: 'user',
    })
  }

  /** The prompt whose answer is being written or was not read; else the last one. */
  function findFirstOngoingUserPrompt(conversationId: string | null = null): ChatMessage | null {
    const of = conversationId ?? openId()
    const locked = resolveLockedPromptMsg(of)
    if (locked) return locked
    const entry = of ? workspace.running.runningConversations.value[of] : undefined
    const begun = findMessage(cards(), { id: entry?.firstPromptId, textPrefix: entry?.firstPromptText, sender: 'user' })
    if (begun) return begun
    const streaming = cards().findIndex(isStreamingAnswer)
    return (streaming > 0 ? promptBefore(streaming) : null) ?? promptBefore(cards().length)
  }

  const promptBefore = (index: number) => cards().slice(0, index).findLast(isSentPrompt) ?? null

  function isUserActivelyViewingConv(conversationId: string | null | undefined): boolean {
    const { activeConversationId, loadedConversationId } = workspace.conversations
    const isOpen = conversationId === activeConversationId.value && conversationId === loadedConversationId.value
    return Boolean(conversationId) && isOpen && workspace.screens.isChatInSight()
  }

  /** The reader comes back to it at this moment, perhaps into the middle of the answer: that place holds. */
  function isOnItsWay(conversationId: string): boolean {
    const { activeConversationId, loadedConversationId } = workspace.conversations
    const awaited = activeConversationId.value ?? readPlace('tovin_active_conv_id')
    return !document.hidden && conversationId === awaited && conversationId !== loadedConversationId.value
  }

  /** The first answer that was not seen keeps its place when more arrive. */
  const markAwayResponsePromptLock: Reading['markAwayResponsePromptLock'] = (
    conversationId,
    promptText = null,
    promptMessageId = null,
  ) => {
    if (!conversationId || isUserActivelyViewingConv(conversationId) || isOnItsWay(conversationId)) return
    const locked = lockedPrompt(conversationId)
    const saved = positions.getSavedScrollAnchorForActiveConv(conversationId)
    const entry = workspace.running.runningConversations.value[conversationId]
    const texts = [
      locked.text,
      saved?.first_unseen_prompt_text,
      promptText,
      entry?.firstPromptText,
      saved?.first_ongoing_prompt_text,
    ]
    const text = prefixOf(texts.find(Boolean))
    const id = locked.id ?? promptMessageId ?? entry?.firstPromptId ?? saved?.first_ongoing_msg_id ?? null
    lock(conversationId, { id, text })
    positions.store({
      ...saved,
      conv_id: conversationId,
      has_unseen_responses: true,
      lock_prompt_on_open: true,
      first_unseen_prompt_text: text ?? saved?.first_unseen_prompt_text ?? null,
      first_ongoing_msg_id: id ?? saved?.first_ongoing_msg_id ?? null,
      first_ongoing_prompt_text: text ?? saved?.first_ongoing_prompt_text ?? null,
      timestamp: Date.now(),
    })
  }

  /** The reader goes on by himself: the prompt need not be held any longer. */
  function releaseTopPromptLockOnUserScroll(conversationId: string | null = null) {
    const id = conversationId ?? openId()
    if (!id) return
    const wasHeld = heldAtTop(id).isPaused
    unlock(id)
    finalizeStreamingTopLockSpacer(id)
    positions.forgetUnseen(id)
    if (wasHeld) workspace.conversations.markConversationRead(id, false, true)
  }

  /** The reader has gone past the place where reading stopped. */
  function passBookmark(conversationId: string) {
    hold(conversationId, { bookmark: null })
    workspace.conversations.markConversationRead(conversationId, false, true)
  }

  /** Everything has been read. */
  function markSeen(conversationId: string) {
    unlock(conversationId)
    finalizeStreamingTopLockSpacer(conversationId)
    passBookmark(conversationId)
  }

  /** With a new prompt, what was unread before it is behind its writer. The chat then waits for the reader. */
  function startAfresh(conversationId: string) {
    finalizeStreamingTopLockSpacer(conversationId)
    hold(conversationId, { prompt: null, isPaused: true, bookmark: null })
    positions.forgetUnseen(conversationId)
  }

  return {
    heldAtTop,
    lock,
    unlock,
    lockedPrompt,
    promptBefore,
    isLocked: (id: string) => Boolean(lockedPrompt(id).id),
    followNewId,
    followTranscript,
    pauseFollowing: (id: string) => hold(id, { isPaused: true }),
    setSpacer: (id: string, spacer: number) => hold(id, { spacer }),
    setBookmark,
    removeBookmark: (id: string) => hold(id, { bookmark: null }),
    passBookmark,
    markSeen,
    startAfresh,
    resolveLockedPromptMsg,
    findFirstOngoingUserPrompt,
    isUserActivelyViewingConv,
    markAwayResponsePromptLock,
    releaseTopPromptLockOnUserScroll,
    finalizeStreamingTopLockSpacer,
    getActiveScrollBookmark: () => heldAtTop(openId()).bookmark,
  }
}
