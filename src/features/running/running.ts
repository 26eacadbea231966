import { ref, toRaw } from 'vue'
import { assignChanges, peekById } from '@/platform/largeLists'
import { nameModel, untitled } from '@/wire/cards'
import type { Conversation } from '@/wire/conversations'
import type { ServerTask } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { Running, RunningConversation } from './contract'
import { listedAs, listedIdle } from './listEntry'
import { createParallelTasks } from './parallelTasks'
import { entryOfTask } from './serverTask'

type Neighbours = Pick<
  Workspace,
  'catchingUp' | 'server' | 'conversations' | 'delivery' | 'turns' | 'queue' | 'projects' | 'notices'
>

export function createTovinRunningModule(workspace: Neighbours): Running {
  const registry = ref<Record<string, RunningConversation>>({})
  /** When a turn last began or ended, by conversation. */
  const turnedAt = new Map<string, number>()
  const openId = () => workspace.conversations.activeConversationId.value
  const listed = (id: string) => peekById(workspace.conversations.conversations.value, id)

  const turnIn: Running['turnIn'] = (id) =>
    id
      ? (registry.value[id] ?? Object.values(registry.value).find((entry) => entry.parentConversationId === id))
      : undefined
  const runsIn: Running['runsIn'] = (id) => Boolean(turnIn(id))

  const concernsView = (id: string, entry: RunningConversation | undefined) =>
    Boolean(entry) && [id, entry!.parentConversationId].includes(openId() ?? '')

  const updateRunning: Running['updateRunning'] = (id, change, how = 'merge') => {
    const old = registry.value[id]
    const wasInView = concernsView(id, old)
    const promptId = old?.firstPromptId
    if (!old || how === 'replace') turnedAt.set(id, Date.now())
    if (old && how === 'merge') assignChanges(old, change)
    else registry.value[id] = { conversationId: id, ...change }
    workspace.conversations.updateConversation(id, listedAs(registry.value[id]!))
    // The next prompt may have taken its turn unheard.
    const isAnother = promptId !== undefined && registry.value[id]!.firstPromptId !== promptId
    if ((!wasInView || isAnother) && concernsView(id, registry.value[id])) workspace.turns.followRegistry()
  }

  function endRunning(id: string) {
    const old = registry.value[id]
    if (old) turnedAt.set(id, Date.now())
    delete registry.value[id]
    workspace.conversations.updateConversation(id, listedIdle)
    if (concernsView(id, old)) workspace.turns.followRegistry(true)
  }

  function moveRunning(from: string, to: string) {
    const entry = registry.value[from]
    if (!entry || from === to) return
    endRunning(from)
    updateRunning(to, { ...entry, conversationId: to })
  }

  function upsertRunningConversationFromServerTask(id: string, task: ServerTask) {
    takeTask(id, task)
    if (id !== openId() && !registry.value[id]?.parentConversationId) workspace.turns.linkSubTasks()
  }

  function takeTask(id: string, task: ServerTask) {
    if (!id || !task) return
    const { activeConversationTitle } = workspace.conversations
    const { projectsList, selectedProject } = workspace.projects
    // Only read here, and by nobody who observes it: a list of two hundred turns comes every few seconds.
    const entry = toRaw(registry.value)[id] ?? {}
    updateRunning(
      id,
      entryOfTask(task, {
        entry,
        listed: toRaw(listed(id)),
        projects: toRaw(projectsList.value),
        open: id === openId() ? { projectId: selectedProject.value?.id, title: activeConversationTitle.value } : null,
        startedAt: startOf(task, entry),
      }),
    )
    nameUntitled(id, task.title)
    if (id === openId()) nameModel(workspace.conversations.messages.value, task.model)
  }

  function startOf(task: ServerTask, entry: RunningConversation): number {
    if (task.started_at) return workspace.server.deviceTime(task.started_at)
    const promptId = task.queue_item_id || task.item_id
    const isKnown = !promptId || promptId === entry.firstPromptId
    return (isKnown && entry.startedAt) || Date.now() - Math.round(task.elapsed_seconds ?? 0) * 1000
  }

  function nameUntitled(id: string, title: string | undefined) {
    const entry = listed(id)
    if (title && entry && (!entry.title || entry.title === untitled)) entry.title = title
  }

  const applyServerTasks: Running['applyServerTasks'] = (tasks) => {
    const isOver = (id: string) => !tasks[id] && !workspace.delivery.isInPromptStartupGraceWindow(id)
    const over = Object.keys(registry.value).filter(isOver)
    for (const id of over) if (id !== openId()) workspace.catchingUp.endUnheard(id)
    for (const [id, task] of Object.entries(tasks)) takeTask(id, task)
    if (workspace.turns.linkSubTasks()) workspace.catchingUp.readRest()
    return over.includes(openId() ?? '')
  }

  const entryOf = (conversation: Conversation | null | undefined) => registry.value[conversation?.id ?? '']

  return {
    runningConversations: registry,
    turnIn,
    runsIn,
    hasTurnedSince: (id, time) => (turnedAt.get(id) ?? 0) > time,
    updateRunning,
    endRunning,
    moveRunning,
    upsertRunningConversationFromServerTask,
    applyServerTasks,

    isConvRunning: (conversation) => runsIn(conversation?.id),
    isConvTunnelWaiting: (conversation) =>
      (entryOf(conversation)?.tunnelState ?? conversation?.tunnel_state) === 'waiting',
    getConvQueuePosition: (conversation) => entryOf(conversation)?.queuePosition || conversation?.queue_position || 1,
    getConvQueuedCount(conversation) {
      if (!conversation?.id) return 0
      const entry = entryOf(conversation)
      const known = conversation.id === openId() ? workspace.queue.messageQueue.value : (entry?.queuedPrompts ?? [])
      return Math.max(known.length, entry?.queuedPromptsCount ?? conversation.queued_prompts_count ?? 0)
    },
    ...createParallelTasks(workspace, registry),
  }
}
