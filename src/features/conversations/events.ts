import type { EventHandlers } from '@/features/turns/events/dispatch'
import { untitled } from '@/wire/cards'
import type { Workspace } from '@/workspace'

type Neighbours = Pick<Workspace, 'access' | 'conversations' | 'toast' | 'updates' | 'users'>

/** What another device, or the server itself, has changed about conversations and their list. */
export function conversationEvents(workspace: Neighbours): EventHandlers {
  /** Whoever writes something else in a new chat stays there; the conversation from which the prompt came goes along. */
  function followsRedirection(from?: string, to?: string): boolean {
    const { activeConversationId, loadedConversationId, isNewChatDraft } = workspace.conversations
    const openId = activeConversationId.value
    if (openId && openId === from) return true
    if (openId && openId === to) return loadedConversationId.value !== to
    return isNewChatDraft.value && !workspace.updates.isUserWritingPrompt()
  }

  return {
    conversation_redirected_from_closed({ from_conversation_id, to_conversation_id, title }) {
      if (!to_conversation_id || !followsRedirection(from_conversation_id, to_conversation_id)) return
      const { showConversation, fetchConversations, loadConversation } = workspace.conversations
      showConversation(to_conversation_id, title)
      void fetchConversations(false)
      void loadConversation(to_conversation_id)
      const target = title || untitled
      workspace.toast.showGuideToast(`"${target}" sohbetine yönlendirildi.`, 'Yönlendirildi 🚀')
    },

    conversation_closed({ conversation_id, conversation }) {
      if (conversation_id) workspace.conversations.applyClosing(conversation_id, 'closed', conversation)
      void workspace.conversations.fetchConversations(false)
    },

    conversation_pending_close({ conversation_id, conversation }) {
      if (conversation_id) workspace.conversations.applyClosing(conversation_id, 'closing', conversation)
      // Its topic may go on in a new one.
      void workspace.conversations.fetchConversations(false)
    },

    conversation_updated({ conversation_id, conversation }) {
      if (!conversation_id || !conversation) return
      const { is_closed, pending_close } = conversation
      const state = is_closed ? 'closed' : pending_close ? 'closing' : 'open'
      workspace.conversations.applyClosing(conversation_id, state, conversation)
    },

    title_updated({ conversation_id, title }) {
      if (conversation_id && title) workspace.conversations.updateConversation(conversation_id, { title })
    },

    conv_read({ conversation_id }) {
      if (conversation_id) workspace.conversations.clearConversationUnread(conversation_id)
    },

    scroll_sync({ conversation_id, scroll_state }) {
      if (conversation_id && scroll_state?.has_unseen_responses === false)
        workspace.conversations.clearConversationUnread(conversation_id)
    },

    sidebar_ui_state_updated({ source_device_id, user_id, crm_accordion_open }) {
      const isOwn = source_device_id === workspace.access.deviceId.value
      const userId = workspace.users.currentUserAccount.value?.id
      const isOfSomebodyElse = user_id && user_id !== 'default' && userId && String(userId) !== String(user_id)
      if (isOwn || isOfSomebodyElse || typeof crm_accordion_open !== 'boolean') return
      workspace.conversations.isCrmAccordionOpen.value = crm_accordion_open
      workspace.conversations.persistLocalCrmAccordionState(crm_accordion_open)
    },
  }
}
