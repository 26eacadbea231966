import { statusTexts } from '@/text/turns/turnStatus'
import { newestStreamingAnswer } from '@/wire/cards'
import type { ChatEventOf } from '@/wire/events'
import type { ServerTask } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { EventHandlers } from './dispatch'
import type { CommonSteps } from './commonSteps'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'delivery' | 'directives' | 'running' | 'turns'>

/** The server's whole picture of what runs, as a device gets it when its socket has opened. */
export function snapshotEvents(workspace: Neighbours, common: CommonSteps): EventHandlers {
  const openId = () => workspace.conversations.activeConversationId.value
  const isLoaded = (id: string) => id === workspace.conversations.loadedConversationId.value

  function showTurn(id: string, task: ServerTask) {
    const { conversations, composer, directives, turns } = workspace
    const { prompt, queue_item_id, prompt_directives } = task
    common.unqueue(task)
    if (prompt_directives?.length)
      directives.attachPromptDirectivesToUserMsg(id, prompt_directives, prompt, queue_item_id)
    turns.followTask(id, task, statusTexts.atWork)
    if (!isLoaded(id) && !composer.isSending.value && conversations.isAtRest(id))
      return void conversations.loadConversation(id)
    const card = newestStreamingAnswer(conversations.messages.value, id)
    if (card) card.showThought = false
  }

  /** What sub-tasks have said meanwhile stands in the same view. */
  function followSubTasks(tasks: Record<string, ServerTask>) {
    const beside = workspace.conversations.messages.value.map(({ parallelConvId }) => parallelConvId)
    for (const id of new Set(beside)) if (id && id !== openId() && tasks[id]) workspace.turns.followTask(id, tasks[id])
  }

  /** A turn ended while nobody listened: its answer is fetched, unless a newer turn has begun. */
  function loadFinished(finished: ServerTask) {
    const { conversations, delivery } = workspace
    const id = finished.conversation_id
    if (!id || !conversations.isAtRest(id)) return
    if (delivery.isInPromptStartupGraceWindow(id) || delivery.isFinishedEventStaleForCurrentTurn(id, finished)) return
    if (!isLoaded(id) || workspace.turns.isGenerating.value)
      void conversations.loadConversation(id, { skipScroll: isLoaded(id) })
  }

  return {
    sync_state({ tasks, task, last_finished }: ChatEventOf<'sync_state'>) {
      const all = tasks && typeof tasks === 'object' ? tasks : null
      if (all) workspace.running.applyServerTasks(all)
      if (all) followSubTasks(all)
      const target = all?.[openId() ?? ''] ?? task
      if (!target) return last_finished && loadFinished(last_finished)
      const id = target.conversation_id
      if (!id) return
      if (workspace.conversations.mayOpenByItself()) workspace.conversations.showConversation(id)
      if (id === openId()) showTurn(id, target)
      else if (!all?.[id]) workspace.running.upsertRunningConversationFromServerTask(id, target)
    },
  }
}
