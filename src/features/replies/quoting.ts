import { ref } from 'vue'
import { readPlace } from '@/platform/storage'
import { cleanReplyContextText, makeReplySnippet } from '@/text/prompts/replyContext'
import { isSyntheticToolText } from '@/text/turns/toolStatus'
import { isAnswer, isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyChainNode, ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'

const PREFIX_LENGTH = 80
const CONTEXT_LENGTH = 2500

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'projects' | 'snapshot' | 'toast'>

/** The message that the next prompt answers. */
export function createQuoting(workspace: Neighbours) {
  const replyingToMessage = ref<ReplyTo | null>(null)
  const openConversation = () =>
    workspace.conversations.activeConversationId.value || readPlace('tovin_active_conv_id') || undefined

  function nodeOf(message: ChatMessage): ReplyChainNode {
    const text = isSyntheticToolText(message.text) ? '' : cleanReplyContextText(message.text, message.sender)
    return {
      id: message.id,
      conv_id: openConversation(),
      sender: message.sender,
      snippet: makeReplySnippet(text, labelOf(message)),
      text_prefix: text.slice(0, PREFIX_LENGTH),
      context_text: text.slice(0, CONTEXT_LENGTH),
    }
  }

  function buildReplyChainHierarchy(message: ChatMessage | null): ReplyChainNode[] {
    if (!message) return []
    const cards = workspace.conversations.messages.value
    const index = isAnswer(message) ? cards.findIndex(({ id }) => id === message.id) : -1
    const prompt = cards.slice(0, Math.max(0, index)).findLast(isPrompt)
    return prompt ? [nodeOf(prompt), nodeOf(message)] : [nodeOf(message)]
  }

  function referenceTo(message: ChatMessage): ReplyTo {
    const { selectedProject, selectedSubproject } = workspace.projects
    const chain = buildReplyChainHierarchy(message)
    return {
      ...chain.at(-1),
      origin_conv_id: openConversation(),
      origin_project_id: selectedProject.value?.id || 'tovin',
      origin_subproject_id: selectedSubproject.value?.id ?? null,
      origin_project_name: selectedProject.value?.name || 'Tovin',
      origin_title: workspace.conversations.activeConversationTitle.value || '',
      ...(chain.length > 1 && { chain }),
    }
  }

  function replyToMsg(message: ChatMessage | null) {
    if (!message) return
    replyingToMessage.value = referenceTo(message)
    workspace.snapshot.persistComposerDraftExtras()
    workspace.composer.focusChatInput()
  }

  function cancelReply(event?: Event) {
    event?.stopPropagation()
    event?.preventDefault()
    workspace.snapshot.clearComposerReplyDraft()
    const edited = workspace.composer.editedPrompt.value
    if (edited) edited.reply_to = null
    workspace.toast.showGuideToast(
      'Reply (alıntı) kaldırıldı. İstem düzenlemesi devam ediyor, göndererek güncelleyebilirsiniz.',
      'Reply Kaldırıldı',
    )
  }

  return { replyingToMessage, referenceTo, buildReplyChainHierarchy, replyToMsg, cancelReply }
}

/** Names a message that has no words of its own. */
function labelOf(message: ChatMessage): string {
  if (isPrompt(message)) return 'Kullanıcı istemi'
  return message.toolCalls?.length ? 'Araç işlemleri' : 'Tovin yanıtı'
}
