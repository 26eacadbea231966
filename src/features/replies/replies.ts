import { computed } from 'vue'
import { conversationOf } from '@/text/prompts/findQuoted'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import { chipsOf, writtenReplies } from './chips'
import type { Replies } from './contract'
import { createCopying } from './copying'
import { createJumping } from './jumping'
import { createModels } from './models'
import { createQuoting } from './quoting'
import { createSwiping } from './swiping'

type Neighbours = Pick<
  Workspace,
  | 'composer'
  | 'conversations'
  | 'projects'
  | 'reading'
  | 'running'
  | 'screens'
  | 'snapshot'
  | 'toast'
  | 'transcript'
  | 'turns'
>

export function createTovinRepliesModule(workspace: Neighbours): Replies {
  const quoting = createQuoting(workspace)
  const messages = () => workspace.conversations.messages.value

  const written = computed(() => writtenReplies(messages()))
  const places = computed(() => new Map(messages().map(({ id }, index) => [id, index])))
  const getReplyPromptsForMessage = (message: ChatMessage) =>
    written.value.length ? chipsOf(message, places.value.get(message.id) ?? -1, written.value, isFromElsewhere) : []

  /** A conversation that its project no longer lists may have been merged into this one. */
  function isFromElsewhere(reply: ReplyTo): boolean {
    const { activeConversationId, conversations } = workspace.conversations
    const origin = conversationOf(reply)
    if (origin === activeConversationId.value) return false
    const isOfOtherProject =
      reply.origin_project_id && reply.origin_project_id !== workspace.projects.placeOf().projectId
    return Boolean(isOfOtherProject) || conversations.value.some(({ id }) => id === origin)
  }

  return {
    ...quoting,
    ...createCopying(workspace),
    ...createSwiping(quoting.replyToMsg),
    ...createModels(workspace),
    ...createJumping(workspace),
    getReplyPromptsForMessage,
  }
}
