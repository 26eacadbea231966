import { reactive } from 'vue'
import { localStore } from '@/platform/storage'
import { isSentPrompt, isStreamingAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { AnswerRoom } from './answerRoom'
import type { LockedPromptMeta, Reading, ScrollBookmark } from '../contract'
import { findMessage, prefixOf } from '../prompts/findMessage'
import type { SavedPositions } from '../position/savedPositions'

export type PromptLock = ReturnType<typeof createPromptLock>

type Neighbours = Pick<Workspace, 'conversations' | 'running' | 'screens'>

const UNREAD_FROM_HERE = 'Buradan aşağısı okunmadı'

/**
 * Which prompt a conversation holds at the top of the chat, because its answer has not been read. While it does, and
 * while it is paused, the chat does not follow what arrives at its end.
 */
export function createPromptLock(workspace: Neighbours, positions: SavedPositions, room: AnswerRoom) {
  const lockedTopPromptByConv: Record<string, string> = reactive({})
  const lockedPromptMetaByConv: Record<string, LockedPromptMeta> = reactive({})
  const autoScrollPausedByConv: Record<string, boolean> = reactive({})
  const topLockSpacerHeightByConv: Record<string, number> = reactive({})
  const scrollBookmarkByConv: Record<string, ScrollBookmark> = reactive({})

  const openId = () => workspace.conversations.activeConversationId.value
  const cards = () => workspace.conversations.messages.value

  function lock(conversationId: string, id: string | null, text: string | null, setAt = Date.now()) {
    if (id) lockedTopPromptByConv[conversationId] = id
    lockedPromptMetaByConv[conversationId] = { id, msgId: id, textPrefix: text, promptText: text, setAt }
    autoScrollPausedByConv[conversationId] = true
  }

  function unlock(conversationId: string) {
    delete lockedTopPromptByConv[conversationId]
    delete lockedPromptMetaByConv[conversationId]
    delete autoScrollPausedByConv[conversationId]
  }

  function finalizeStreamingTopLockSpacer(conversationId: string | null = null) {
    const id = conversationId ?? openId()
    const height = id && topLockSpacerHeightByConv[id]
    if (!height) return
    if (id === openId()) room.absorbSpace(height)
    topLockSpacerHeightByConv[id] = 0
  }

  function setBookmark(conversationId: string, msgId: string, isOngoingPin: boolean, createdAt = Date.now()) {
    scrollBookmarkByConv[conversationId] = { msgId, isOngoingPin, label: UNREAD_FROM_HERE, createdAt }
  }

  /** What is known of the locked prompt, here or from the saved position. */
  function lockedPrompt(conversationId: string) {
    const meta = lockedPromptMetaByConv[conversationId]
    return {
      id: lockedTopPromptByConv[conversationId] ?? meta?.id ?? meta?.msgId ?? null,
      text: meta?.textPrefix ?? meta?.promptText ?? null,
    }
  }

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
    return Boolean(conversationId) && isOpen && !document.hidden && workspace.screens.activeTab.value === 'chat'
  }

  /** The reader comes back to it at this moment, perhaps into the middle of the answer: that place holds. */
  function isOnItsWay(conversationId: string): boolean {
    const { activeConversationId, loadedConversationId } = workspace.conversations
    const awaited = activeConversationId.value ?? localStore.read('tovin_active_conv_id')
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
    lock(conversationId, id, text)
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
    const wasHeld = Boolean(lockedTopPromptByConv[id] || autoScrollPausedByConv[id])
    unlock(id)
    finalizeStreamingTopLockSpacer(id)
    positions.forgetUnseen(id)
    if (wasHeld) workspace.conversations.markConversationRead(id, false, true)
  }

  /** The reader has gone past the place where reading stopped. */
  function passBookmark(conversationId: string) {
    delete scrollBookmarkByConv[conversationId]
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
    unlock(conversationId)
    finalizeStreamingTopLockSpacer(conversationId)
    delete scrollBookmarkByConv[conversationId]
    autoScrollPausedByConv[conversationId] = true
    positions.forgetUnseen(conversationId)
  }

  return {
    lockedTopPromptByConv,
    lockedPromptMetaByConv,
    autoScrollPausedByConv,
    topLockSpacerHeightByConv,
    scrollBookmarkByConv,
    lock,
    unlock,
    lockedPrompt,
    promptBefore,
    isLocked: (id: string) => id in lockedTopPromptByConv,
    /** The chat stays where it is, whatever arrives. */
    isHeld: (id: string) =>
      id in lockedTopPromptByConv || id in lockedPromptMetaByConv || Boolean(autoScrollPausedByConv[id]),
    setBookmark,
    passBookmark,
    markSeen,
    startAfresh,
    resolveLockedPromptMsg,
    findFirstOngoingUserPrompt,
    isUserActivelyViewingConv,
    markAwayResponsePromptLock,
    releaseTopPromptLockOnUserScroll,
    finalizeStreamingTopLockSpacer,
    getActiveScrollBookmark: () => scrollBookmarkByConv[openId() ?? ''] ?? null,
  }
}
