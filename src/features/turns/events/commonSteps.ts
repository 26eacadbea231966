import { isNamedModel, isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ProjectReference, TurnReference } from '@/wire/events'
import type { QueueItem } from '@/wire/prompts'
import { isSilent } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { NoticeContext } from '../../notices/contract'

type Neighbours = Pick<Workspace, 'conversations' | 'projects' | 'queue' | 'running'>

export type CommonSteps = ReturnType<typeof createCommonSteps>

/** What events of every kind do alike to the turn of the open conversation. */
export function createCommonSteps(workspace: Neighbours) {
  const cards = () => workspace.conversations.messages.value

  let left = { name: '', queue: [] as QueueItem[] }

  /** The prompt runs, so it waits no longer. Every step of its turn says so again. */
  function unqueue({ prompt, queue_item_id, item_id }: TurnReference) {
    const id = queue_item_id || item_id
    const name = id || prompt
    const { messageQueue, purgeQueuedPromptFromLocalState } = workspace.queue
    if (!name || (left.name === name && left.queue === messageQueue.value)) return
    purgeQueuedPromptFromLocalState(prompt, id, workspace.conversations.activeConversationId.value)
    left = { name, queue: messageQueue.value }
  }

  function showModel(model: string | undefined, answer: ChatMessage | null) {
    if (!isNamedModel(model)) return
    if (answer) answer.model = model
    const prompt = cards().findLast(isPrompt)
    if (prompt && !isNamedModel(prompt.model)) prompt.model = model
  }

  /**
   * What a notice about this event tells and where it leads. What the event leaves out is that of the open view, which
   * says nothing about a turn that runs elsewhere.
   */
  function noticeContext(event: TurnReference & ProjectReference, concernsOpenView: boolean): NoticeContext {
    const { activeConversationId, activeConversationTitle } = workspace.conversations
    const { selectedProject, selectedSubproject } = workspace.projects
    const isOfSelection = !event.project_id || event.project_id === selectedProject.value?.id
    const project = isOfSelection ? selectedProject.value : null
    const subproject = isOfSelection ? selectedSubproject.value : null
    const shown = concernsOpenView ? { title: activeConversationTitle.value, project, subproject } : null
    const conversationId = event.conversation_id || activeConversationId.value
    const running = workspace.running.runningConversations.value[conversationId ?? '']
    return {
      conversationId,
      // A question's own words are in no prompt: its notice leads to the one that is being answered.
      promptText: running?.prompt,
      conversationTitle: event.conversation_title || shown?.title,
      projectId: event.project_id || project?.id,
      projectName: event.project_name || shown?.project?.name,
      projectIcon: event.project_icon || shown?.project?.icon,
      subprojectId: event.subproject_id || subproject?.id,
      subprojectName: event.subproject_name || shown?.subproject?.name,
      subprojectIcon: event.subproject_icon || shown?.subproject?.icon,
      queueItemId: event.queue_item_id || event.item_id || running?.firstPromptId || '',
      suppressTovinNotification: isSilent(event),
    }
  }

  return { unqueue, showModel, noticeContext }
}
