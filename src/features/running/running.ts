import { ref } from 'vue'
import { assignChanges, peekById } from '@/platform/largeLists'
import { isPrompt, isStreamingAnswer, untitled } from '@/wire/cards'
import type { Conversation } from '@/wire/conversations'
import type { ServerTask } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { Running, RunningConversation } from './contract'
import { isListedRunning, listedAs, listedIdle } from './listEntry'
import { createParallelTasks } from './parallelTasks'
import { entryOfTask, namedModel } from './serverTask'

type Neighbours = Pick<Workspace, 'server' | 'conversations' | 'turns' | 'queue' | 'projects' | 'notices'>

export function createTovinRunningModule(workspace: Neighbours): Running {
  const registry = ref<Record<string, RunningConversation>>({})
  const listed = (id: string) => peekById(workspace.conversations.conversations.value, id)

  const updateRunning: Running['updateRunning'] = (id, change, how = 'merge') => {
    const old = how === 'merge' ? registry.value[id] : undefined
    if (old) assignChanges(old, change)
    else registry.value[id] = { conversationId: id, ...change }
    workspace.conversations.updateConversation(id, listedAs(registry.value[id]!))
  }

  function endRunning(id: string) {
    delete registry.value[id]
    workspace.conversations.updateConversation(id, listedIdle)
  }

  function moveRunning(from: string, to: string) {
    const entry = registry.value[from]
    if (!entry || from === to) return
    endRunning(from)
    updateRunning(to, { ...entry, conversationId: to })
  }

  function upsertRunningConversationFromServerTask(id: string, task: ServerTask) {
    if (!id || !task) return
    const { activeConversationId, activeConversationTitle } = workspace.conversations
    const { projectsList, selectedProject } = workspace.projects
    const isOpen = id === activeConversationId.value
    const entry = registry.value[id] ?? {}
    updateRunning(
      id,
      entryOfTask(task, {
        entry,
        listed: listed(id),
        projects: projectsList.value,
        open: isOpen ? { projectId: selectedProject.value?.id, title: activeConversationTitle.value } : null,
        startedAt: startOf(task, entry),
      }),
    )
    nameUntitled(id, task.title)
    if (isOpen) nameModelOnCards(namedModel(task.model))
  }

  function startOf(task: ServerTask, entry: RunningConversation): number {
    if (task.started_at) return workspace.server.deviceTime(task.started_at)
    return entry.startedAt ?? Date.now() - Math.round(task.elapsed_seconds ?? 0) * 1000
  }

  function nameUntitled(id: string, title: string | undefined) {
    const entry = listed(id)
    if (title && entry && (!entry.title || entry.title === untitled)) entry.title = title
  }

  function nameModelOnCards(model: string | null) {
    const { messages } = workspace.conversations
    const prompt = messages.value.findLast(isPrompt)
    const answer = messages.value.find(isStreamingAnswer)
    for (const card of [prompt, answer]) if (model && card && !namedModel(card.model)) card.model = model
  }

  const applyServerTasks: Running['applyServerTasks'] = (tasks, isSpared = () => false) => {
    const isOver = (id: string) => !tasks[id] && !isSpared(id)
    const shownRunning = workspace.conversations.conversations.value.filter(isListedRunning).map(({ id }) => id)
    new Set([...Object.keys(registry.value), ...shownRunning]).forEach((id) => isOver(id) && endRunning(id))
    for (const [id, task] of Object.entries(tasks)) upsertRunningConversationFromServerTask(id, task)
  }

  const entryOf = (conversation: Conversation | null | undefined) => registry.value[conversation?.id ?? '']
  const isOpen = (conversation: Conversation) => conversation.id === workspace.conversations.activeConversationId.value

  return {
    runningConversations: registry,
    updateRunning,
    endRunning,
    moveRunning,
    upsertRunningConversationFromServerTask,
    applyServerTasks,

    isConvRunning(conversation) {
      if (!conversation?.id) return false
      if (entryOf(conversation)) return true
      return isOpen(conversation) ? workspace.turns.isGenerating.value : isListedRunning(conversation)
    },
    isConvTunnelWaiting: (conversation) =>
      (entryOf(conversation)?.tunnelState ?? conversation?.tunnel_state) === 'waiting',
    getConvQueuePosition: (conversation) => entryOf(conversation)?.queuePosition || conversation?.queue_position || 1,
    getConvQueuedCount(conversation) {
      if (!conversation?.id) return 0
      const entry = entryOf(conversation)
      const known = isOpen(conversation) ? workspace.queue.messageQueue.value : (entry?.queuedPrompts ?? [])
      return Math.max(known.length, entry?.queuedPromptsCount ?? conversation.queued_prompts_count ?? 0)
    },
    ...createParallelTasks(workspace, registry),
  }
}
