import { inProcess, statusTexts } from '@/text/turns/turnStatus'
import { writtenPrompt } from '@/text/prompts/continuation'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import type { RunningConversation } from '@/features/running/contract'
import { isNamedModel, isPrompt, nameModel, untitled } from '@/wire/cards'
import type { EventHandlers } from './dispatch'
import type { CommonSteps } from './commonSteps'
import type { QueuedPrompts } from '../cards/queuedPrompts'
import { raiseBaseline } from '../text/replayGuard'

type Neighbours = Pick<
  Workspace,
  'conversations' | 'directives' | 'projects' | 'queue' | 'running' | 'server' | 'turns'
>

const thinkingStarts = 'Düşünce süreci ve analiz başlıyor...'

/** A prompt has been accepted, its turn begins, and its conversation gets the id that it keeps. */
export function startEvents(workspace: Neighbours, common: CommonSteps, queuedPrompts: QueuedPrompts): EventHandlers {
  const entryOf = (id: string | undefined) => workspace.running.runningConversations.value[id ?? '']
  const waits = (entry: RunningConversation | undefined) => entry?.tunnelState === 'waiting'

  function markRunning(id: string, event: ChatEventOf<'ack'>) {
    const { conversations, projects, running, server } = workspace
    const entry = entryOf(id)
    const subprojectId = 'subproject_id' in event ? event.subproject_id : entry?.subprojectId
    running.updateRunning(id, {
      projectId: event.project_id || entry?.projectId || projects.selectedProject.value?.id || 'tovin',
      subprojectId: subprojectId || null,
      title: event.title || entry?.title || '',
      prompt: writtenPrompt(event.prompt) || entry?.prompt || '',
      firstPromptId: event.queue_item_id || event.item_id || entry?.firstPromptId,
      startedAt: event.started_at ? server.deviceTime(event.started_at) : (entry?.startedAt ?? Date.now()),
      activeTool: null,
      ...(waits(entry)
        ? { queuePosition: entry?.queuePosition || 1, queueTotal: entry?.queueTotal || 1 }
        : { ...inProcess, statusText: statusTexts.engineStarts }),
    })
    if (event.retry_count) return
    const promptedAt = event.last_prompt_at || event.started_at || server.now() / 1000
    const { title, project_id, subproject_id } = event
    conversations.touchConversationPromptTime(id, promptedAt, title || null, project_id || null, subproject_id)
  }

  /** What only the start of a turn tells about its two cards. */
  function applyStart(event: ChatEventOf<'ack' | 'chat_task_started'>, answer: ChatMessage | null) {
    const { conversation_id, prompt_directives, prompt, queue_item_id, item_id, baseline_step_max } = event
    if (prompt_directives?.length) {
      const { attachPromptDirectivesToUserMsg } = workspace.directives
      attachPromptDirectivesToUserMsg(conversation_id, prompt_directives, prompt, queue_item_id || item_id)
    }
    const hasTurns = !workspace.conversations.isStatelessOrCatalogConv(conversation_id)
    raiseBaseline(answer, baseline_step_max, hasTurns)
  }

  /** A conversation that began on this device goes on under the server's id. */
  function rename(from: string, to: string) {
    workspace.running.moveRunning(from, to)
    workspace.queue.renameQueue(from, to)
  }

  function adopt(id: string, title: string | undefined) {
    const { activeConversationTitle, adoptConversationId, messages, proposeTitle, updateConversation } =
      workspace.conversations
    adoptConversationId(id)
    workspace.turns.showTurnStep({ status: thinkingStarts })
    const first = messages.value.find(isPrompt)
    const isUntitled = !activeConversationTitle.value || activeConversationTitle.value === untitled
    if (title && title !== untitled) updateConversation(id, { title })
    else if (isUntitled && first) {
      const { text, reply_to, attachments } = first
      updateConversation(id, { title: proposeTitle(text, reply_to, attachments) })
    }
  }

  return {
    ack(event, { currentMsg, concernsOpenView }) {
      if (event.status === 'queued') return queuedPrompts.park(event)
      const { conversation_id, started_at } = event
      if (conversation_id) markRunning(conversation_id, event)
      if (!concernsOpenView()) return
      common.unqueue(event)
      workspace.turns.showTurn({
        status: waits(entryOf(conversation_id)) ? undefined : statusTexts.engineStarts,
        startedAt: started_at && workspace.server.deviceTime(started_at),
      })
      applyStart(event, currentMsg)
    },

    chat_task_started: (event, { currentMsg }) => applyStart(event, currentMsg),

    init(event) {
      const { conversation_id: id, old_conversation_id: oldId, parent_conversation_id, is_parallel, model } = event
      const { conversations, running } = workspace
      const { activeConversationId, messages } = conversations
      const openId = activeConversationId.value
      const isRenamed = Boolean(id && oldId && id !== oldId)
      if (isRenamed) rename(oldId!, id!)
      if (id) {
        const start = entryOf(id) ? {} : { startedAt: Date.now(), activeTool: null }
        running.updateRunning(id, { ...start, ...inProcess, statusText: thinkingStarts })
        if (isNamedModel(model)) running.updateRunning(id, { model })
        if (id === openId) nameModel(messages.value, model)
      }

      const parentId = parent_conversation_id || entryOf(id)?.parentConversationId
      const isSubTask = Boolean(parentId || is_parallel)
      if (isSubTask) {
        if (id) running.updateRunning(id, { parentConversationId: parentId, isParallelSubtask: true })
        for (const card of messages.value) if (isRenamed && card.parallelConvId === oldId) card.parallelConvId = id
      }
      const isOpen = openId ? id === openId || oldId === openId : conversations.mayOpenByItself()
      if (id && isOpen && !isSubTask) adopt(id, event.title)
      void conversations.fetchConversations(false)
    },
  }
}
