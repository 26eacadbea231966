import { localStore } from '@/platform/storage'
import { isSyntheticToolText } from '@/text/turns/toolStatus'
import { thinkingLine, toolLine, tunnelLine, waitOf } from '@/text/turns/turnStatus'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'
import type { ServerTask } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { AnswerText } from '../text/answerText'
import { newestStreamingAnswer } from '../cards/cards'
import type { EventHandlers } from './dispatch'
import type { CommonSteps } from './commonSteps'
import { raiseBaseline } from './startEvents'
import { replaceThoughts } from '../text/thoughts'

type Neighbours = Pick<
  Workspace,
  | 'composer'
  | 'conversations'
  | 'delivery'
  | 'directives'
  | 'running'
  | 'server'
  | 'snapshot'
  | 'turns'
  | 'updates'
  | 'voice'
>

/** The server's whole picture of what runs, as a device gets it when its socket has opened. */
export function snapshotEvents(workspace: Neighbours, common: CommonSteps, answerText: AnswerText): EventHandlers {
  const openId = () => workspace.conversations.activeConversationId.value
  const isLoaded = (id: string) => id === workspace.conversations.loadedConversationId.value

  /** The transcript must not change under the hand of somebody who speaks or edits. */
  const isHeld = () => workspace.voice.isVoicePromptActive() || Boolean(workspace.composer.editingQueuedMessage.value)

  /** On a device that has nothing open and nothing to restore, the running turn comes on screen. */
  function openFirst(id: string) {
    const { conversations, snapshot, updates } = workspace
    const isExpected =
      snapshot.pendingRefreshRestore.value?.conv_id || snapshot.readPendingRefreshRestoreSnapshot()?.conv_id
    const isBusy =
      conversations.isNewChatDraft.value || workspace.voice.isVoicePromptActive() || updates.isUserWritingPrompt()
    if (!openId() && !localStore.read('tovin_active_conv_id') && !isExpected && !isBusy)
      conversations.showConversation(id)
  }

  function showTurn(id: string, task: ServerTask) {
    const { conversations, composer, directives, server, turns } = workspace
    const { prompt, queue_item_id, prompt_directives, started_at, elapsed_seconds = 0 } = task
    common.leaveQueue(task)
    if (prompt_directives?.length)
      directives.attachPromptDirectivesToUserMsg(id, prompt_directives, prompt, queue_item_id)
    turns.showTurn({
      status: statusOf(task),
      tool: task.current_tool || undefined,
      startedAt: started_at ? server.deviceTime(started_at) : Date.now() - Math.round(elapsed_seconds) * 1000,
    })

    if (!isLoaded(id) && !composer.isSending.value && !isHeld()) void conversations.loadConversation(id)
    else {
      const card = newestStreamingAnswer(conversations.messages.value, id)
      if (card) bringUpToDate(card, id, task)
    }
  }

  function statusOf(task: ServerTask): string {
    if (task.current_tool) return toolLine(task.current_tool)
    const wait = waitOf(task)
    if (wait) return tunnelLine(wait)
    return task.status === 'thinking' ? thinkingLine : 'İşlem yürütülüyor...'
  }

  function bringUpToDate(card: ChatMessage, id: string, task: ServerTask) {
    raiseBaseline(card, task.baseline_step_max, !workspace.conversations.isStatelessOrCatalogConv(id))
    if (task.text && !isSyntheticToolText(task.text)) answerText.replace(card, task.text)
    if (task.thought) replaceThoughts(card, task.thought)
    if (task.tool_calls?.length) card.toolCalls = task.tool_calls
    card.showThought = false
  }

  /** A turn ended while nobody listened: its answer is fetched, unless a newer turn has begun. */
  function takeFinish(finished: ServerTask) {
    const { conversations, delivery } = workspace
    const id = finished.conversation_id
    if (!id || id !== openId() || isHeld()) return
    if (delivery.isInPromptStartupGraceWindow(id) || delivery.isFinishedEventStaleForCurrentTurn(id, finished)) return
    const lookedBusy = workspace.turns.isGenerating.value || common.isAnswering()
    if (!isLoaded(id) || lookedBusy) void conversations.loadConversation(id, { skipScroll: isLoaded(id) })
  }

  return {
    sync_state({ tasks, task, last_finished }: ChatEventOf<'sync_state'>) {
      const { delivery, running } = workspace
      const all = tasks && typeof tasks === 'object' ? tasks : null
      if (all) running.applyServerTasks(all, delivery.isInPromptStartupGraceWindow)
      const target = all?.[openId() ?? ''] ?? task
      if (!target) return last_finished && takeFinish(last_finished)
      const id = target.conversation_id
      if (!id) return
      if (!all?.[id]) running.upsertRunningConversationFromServerTask(id, target)
      openFirst(id)
      if (id === openId()) showTurn(id, target)
    },
  }
}
