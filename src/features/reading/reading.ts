import { nextTick, reactive, ref } from 'vue'
import type { Workspace } from '@/workspace'
import type { Reading } from './contract'

/** Knows the end of a conversation, and not yet where its reader left it. */
export function createTovinScrollSyncModule(workspace: Pick<Workspace, 'conversations'>): Reading {
  const chatContainer = ref<HTMLElement | null>(null)
  const cards = () => workspace.conversations.messages.value

  const scrollChatToBottom = () =>
    void nextTick(() => chatContainer.value?.scrollTo({ top: chatContainer.value.scrollHeight }))

  return {
    chatContainer,
    saveSmartScroll: () => null,
    getSavedScrollAnchorForActiveConv: () => null,
    resolveMessageInLoadedList: (id) => cards().find((card) => card.id === id) ?? null,
    applySmartScroll: scrollChatToBottom,
    scrollBookmarkByConv: reactive({}),
    lockedTopPromptByConv: reactive({}),
    lockedPromptMetaByConv: reactive({}),
    autoScrollPausedByConv: reactive({}),
    topLockSpacerHeightByConv: reactive({}),
    markAwayResponsePromptLock: () => {},
    finalizeStreamingTopLockSpacer: () => {},
    isUserActivelyViewingConv(id) {
      const { activeConversationId, loadedConversationId } = workspace.conversations
      return Boolean(id) && !document.hidden && id === activeConversationId.value && id === loadedConversationId.value
    },
    findFirstOngoingUserPrompt: () =>
      cards().findLast(({ sender, isQueued }) => sender === 'user' && !isQueued) ?? null,
    alignPromptToTopAndLock: (id) =>
      void nextTick(() => document.getElementById(`msg-${id}`)?.scrollIntoView({ block: 'start' })),
    scrollChatToBottom,
    chatUserScrolledUp: ref(false),
    showScrollBottomBtn: ref(false),
    distanceToBottom() {
      const { scrollHeight = 0, scrollTop = 0, clientHeight = 0 } = chatContainer.value ?? {}
      return scrollHeight - scrollTop - clientHeight
    },
    handleStreamingScrollUpdate: () => {},
    markRestoringConversationScroll: () => {},
    getIsRestoringConversationScroll: () => false,
  }
}
