import { untitled } from '@/wire/cards'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import type { EventHandlers } from './dispatch'
import { findEditedPrompt } from '../cards/editedPrompt'

type Neighbours = Pick<
  Workspace,
  'access' | 'attachments' | 'conversations' | 'replies' | 'snapshot' | 'toast' | 'updates' | 'users' | 'voice'
>

/** What another device, or the server itself, has changed in a conversation. */
export function conversationChanges(workspace: Neighbours): EventHandlers {
  /** Whoever writes something else in a new chat stays there; the conversation from which the prompt came goes along. */
  function followsRedirection(from?: string, to?: string): boolean {
    const { activeConversationId, loadedConversationId, isNewChatDraft } = workspace.conversations
    const openId = activeConversationId.value
    if (openId && openId === from) return true
    if (openId && openId === to) return loadedConversationId.value !== to
    return isNewChatDraft.value && !workspace.updates.isUserWritingPrompt()
  }

  return {
    prompt_edited(event) {
      const { activeConversationId, messages } = workspace.conversations
      const { conversation_id, text, attachments, reply_to, db_task_id } = event
      if (!text || !conversation_id || conversation_id !== activeConversationId.value) return
      const card = findEditedPrompt(messages.value, event)
      if (!card) return
      Object.assign(card, { text, _isEdited: true })
      if (attachments) card.attachments = attachments
      if (reply_to !== undefined) card.reply_to = reply_to
      if (db_task_id) card.db_task_id = db_task_id
    },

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
    },

    conversation_updated({ conversation_id, conversation }) {
      if (!conversation_id || !conversation) return
      const { is_closed, pending_close } = conversation
      const state = is_closed ? 'closed' : pending_close ? 'closing' : 'open'
      workspace.conversations.applyClosing(conversation_id, state, conversation)
    },
  }
}

/** What the user's other devices have done, and titles and transcripts that are ready. */
export function sharedStateEvents(workspace: Neighbours): EventHandlers {
  /** Every device hears of a spoken prompt; what somebody composes on another one did not go along with it. */
  function removeWhatWentAlong({ attachments = [] }: ChatEventOf<'voice_transcribe_done'>) {
    const { attachedFiles } = workspace.attachments
    const hasGone = ({ id, url }: { id?: string; url: string }) =>
      attachments.some((sent) => (id && sent.id === id) || sent.url === url)
    if (attachedFiles.value.some(hasGone)) attachedFiles.value = attachedFiles.value.filter((file) => !hasGone(file))
  }

  return {
    title_updated({ conversation_id, title }) {
      if (conversation_id && title) workspace.conversations.updateConversation(conversation_id, { title })
    },

    voice_transcribe_done(event) {
      if (event.server_dispatched) removeWhatWentAlong(event)
      workspace.voice.handleVoiceTranscribeDoneWs(event)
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
