import { nextTick, reactive, ref } from 'vue'
import { notYet } from '@/platform/notYet'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { Replies } from './contract'

export function createTovinRepliesModule(workspace: Pick<Workspace, 'composer' | 'conversations'>): Replies {
  const replyingToMessage = ref<ReplyTo | null>(null)

  function referenceTo({ id, sender, text }: ChatMessage): ReplyTo {
    const conversation = workspace.conversations.activeConversationId.value ?? undefined
    return {
      id,
      conv_id: conversation,
      origin_conv_id: conversation,
      sender,
      snippet: text.length > 90 ? `${text.slice(0, 90)}...` : text,
      text_prefix: text.slice(0, 80),
      context_text: text.slice(0, 2500),
    }
  }

  function replyToMsg(message: ChatMessage | null) {
    if (!message) return
    replyingToMessage.value = referenceTo(message)
    workspace.composer.focusChatInput()
  }

  function jumpToMessage(target: string | ReplyTo) {
    const id = typeof target === 'string' ? target : target.id
    void nextTick(() => document.getElementById(`msg-${id}`)?.scrollIntoView({ block: 'center' }))
  }

  return {
    replyingToMessage,
    referenceTo,
    replyToMsg,
    jumpToMessage,
    buildReplyChainHierarchy: notYet('buildReplyChainHierarchy'),
    cancelReply: notYet('cancelReply'),
    getReplyPromptsForMessage: () => [],
    copyMessageText: notYet('copyMessageText'),
    copiedMsgId: ref(null),
    userTouchStates: reactive({}),
    onMsgTouchStart: notYet('onMsgTouchStart'),
    onMsgTouchMove: notYet('onMsgTouchMove'),
    onMsgTouchEnd: notYet('onMsgTouchEnd'),
    getPromptRespondingModel: (prompt) => prompt?.model ?? '',
    getTovinResponseModel: (answer) => answer?.model ?? '',
    activePromptNavIndex: ref(0),
    isCurrentPromptAboveTop: ref(false),
  }
}
