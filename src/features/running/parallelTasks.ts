import { computed, type Ref } from 'vue'
import { withoutComments } from '@/text/prompts/envelope'
import { isSentPrompt } from '@/wire/cards'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { ParallelTaskItem, ParallelTasks, RunningConversation } from './contract'

type Neighbours = Pick<Workspace, 'conversations' | 'turns' | 'queue' | 'projects' | 'notices'>

const SEVEN_DAYS_SEC = 604_800

/** What runs beside the open conversation, and what the open one waits for. */
export function createParallelTasks(
  workspace: Neighbours,
  registry: Ref<Record<string, RunningConversation>>,
): ParallelTasks {
  const activeId = () => workspace.conversations.activeConversationId.value
  const listOf = () => workspace.conversations.conversations.value
  const activeEntry = () => registry.value[activeId() ?? '']
  const listedAs = (id: string | null) => listOf().find((one) => one.id === id)
  const activeListed = () => listedAs(activeId())

  const isActiveConvWaitingInTunnel = computed(
    () => (activeEntry()?.tunnelState ?? activeListed()?.tunnel_state) === 'waiting',
  )
  const activeTunnelQueuePosition = computed(
    () =>
      activeEntry()?.queuePosition || activeListed()?.queue_position || placeIn(workspace.turns.chatStatusText.value),
  )
  const activeTunnelQueueTotal = computed(
    () => activeEntry()?.queueTotal || activeListed()?.queue_total || activeTunnelQueuePosition.value,
  )

  const selectedProjectId = () => workspace.projects.selectedProject.value?.id ?? 'tovin'
  const selectedSubprojectId = () => workspace.projects.selectedSubproject.value?.id ?? null

  const backgroundEntries = () =>
    Object.entries(registry.value).filter(
      ([id, { projectId }]) => id !== activeId() && sameId(projectId, selectedProjectId()),
    )

  const currentProjectBackgroundRunningCount = computed(() => backgroundEntries().length)
  const currentProjectBackgroundWaitingCount = computed(
    () => backgroundEntries().filter(([, { tunnelState }]) => tunnelState === 'waiting').length,
  )

  const runningIds = computed(() => Object.keys(registry.value))
  const activeParallelCount = computed(() => runningIds.value.length)

  /** Elapsed times move with the open turn's ticker and with that of the panel that lists them. */
  const activeParallelTasksList = computed(() => {
    void workspace.notices.parallelModalTick.value
    const now = Date.now()
    return runningIds.value.map((id) => itemOf(id, listedAs(id), now)).toSorted(byUrgency)
  })

  const waitingOpenConversation = computed((): ParallelTaskItem | null => {
    const id = activeId()
    const [next] = workspace.queue.messageQueue.value
    if (!id || !next || runningIds.value.includes(id)) return null
    const item = itemOf(id, activeListed(), Date.now())
    return {
      ...item,
      prompt: withoutComments(next.text),
      tunnelState: 'waiting',
      isRunningNow: false,
      statusText: waitingLine,
    }
  })

  function itemOf(id: string, listed: Conversation | undefined, now: number): ParallelTaskItem {
    const entry = registry.value[id] ?? {}
    const isActiveConv = id === activeId()
    const tunnelState = entry.tunnelState ?? (listed?.tunnel_state === 'waiting' ? 'waiting' : 'processing')
    const startedAt = inMilliseconds(entry.startedAt ?? now)
    const queuedPrompts = queuedBehind(entry, isActiveConv)
    const place = placeOf(entry, listed, isActiveConv)
    return {
      conversationId: id,
      ...place,
      title:
        entry.title ||
        listed?.title ||
        (isActiveConv && workspace.conversations.activeConversationTitle.value) ||
        'Proje Sohbeti',
      partNumber: entry.partNumber ?? listed?.part_number ?? null,
      prompt: withoutComments(promptOf(entry, isActiveConv)),
      promptSummary: entry.promptSummary ?? '',
      tunnelState,
      statusText:
        (isActiveConv && workspace.turns.chatStatusText.value) ||
        entry.statusText ||
        (tunnelState === 'waiting' ? waitingLine : '⚡ İşlem yürütülüyor...'),
      startedAt,
      elapsedSec: (isActiveConv && workspace.turns.chatElapsedSec.value) || secondsBetween(startedAt, now),
      queuedPrompts,
      queuedPromptsCount: Math.max(queuedPrompts.length, entry.queuedPromptsCount ?? listed?.queued_prompts_count ?? 0),
      isActiveConv,
      isSameProject:
        place.projectId === selectedProjectId() && (place.subprojectId || '') === (selectedSubprojectId() || ''),
      isRunningNow: tunnelState === 'processing',
    }
  }

  function placeOf(entry: RunningConversation, listed: Conversation | undefined, isActiveConv: boolean) {
    const { projectsList, selectedProject, selectedSubproject } = workspace.projects
    const selected = isActiveConv ? selectedProject.value : null
    const selectedSub = isActiveConv ? selectedSubproject.value : null
    const projectId = entry.projectId || listed?.project_id || selected?.id || 'tovin'
    const subprojectId = [entry.subprojectId, listed?.subproject_id, selectedSub?.id].find((id) => id !== undefined)
    const project = projectsList.value.find(({ id }) => id === projectId) ?? selected
    const subproject = subprojectId
      ? (project?.subprojects?.find(({ id }) => id === subprojectId) ?? selectedSub)
      : undefined
    return {
      projectId,
      projectName: entry.projectName || project?.name || projectId.toUpperCase(),
      projectIcon: entry.projectIcon || project?.icon || '📁',
      subprojectId: subprojectId || null,
      subprojectName: entry.subprojectName || subproject?.name || null,
      subprojectIcon: entry.subprojectIcon || subproject?.icon || null,
    }
  }

  function promptOf({ prompt, firstPromptText }: RunningConversation, isActiveConv: boolean): string {
    const known = (prompt || firstPromptText || '').trim()
    if (known || !isActiveConv) return known
    const cards = workspace.conversations.messages.value
    return cards.findLast(isSentPrompt)?.text ?? ''
  }

  function queuedBehind(entry: RunningConversation, isActiveConv: boolean) {
    const own = isActiveConv ? workspace.queue.messageQueue.value : []
    return own.length ? own : (entry.queuedPrompts ?? [])
  }

  const totalParallelQueuedCount = computed(() => {
    const items = activeParallelTasksList.value
    const isOpenListed = items.some(({ isActiveConv }) => isActiveConv)
    const waiting = items.reduce((sum, { queuedPromptsCount }) => sum + queuedPromptsCount, 0)
    return waiting + (isOpenListed ? 0 : workspace.queue.messageQueue.value.length)
  })
  const activeParallelDisplayLabel = computed(() =>
    totalParallelQueuedCount.value
      ? `${activeParallelCount.value}+${totalParallelQueuedCount.value}`
      : `${activeParallelCount.value}`,
  )

  const activeParallelSummary = computed(() => {
    const waiting = totalParallelQueuedCount.value ? ` + Sırada bekleyen: ${totalParallelQueuedCount.value}` : ''
    return `Aktif çalışan paralel istem: ${activeParallelCount.value}${waiting}`
  })

  return {
    isActiveConvWaitingInTunnel,
    activeTunnelQueuePosition,
    activeTunnelQueueTotal,
    currentProjectBackgroundRunningCount,
    currentProjectBackgroundWaitingCount,
    activeParallelCount,
    totalParallelQueuedCount,
    activeParallelDisplayLabel,
    activeParallelSummary,
    activeParallelTasksList,
    waitingOpenConversation,
  }
}

const waitingLine = '⏳ Kuyrukta sıra bekliyor...'

const sameId = (one: string | null | undefined, other: string) => one?.toLowerCase() === other.toLowerCase()

/** The place in the tunnel queue that a status line tells. */
const placeIn = (statusLine: string) => Number(/Sıra\s*#\s*(\d+)/i.exec(statusLine)?.[1] ?? 1)

const inMilliseconds = (time: number) => (time > 0 && time < 1e11 ? time * 1000 : time)

const secondsBetween = (from: number, to: number) =>
  Math.min(SEVEN_DAYS_SEC, Math.max(0, Math.floor((to - from) / 1000)))

function byUrgency(one: ParallelTaskItem, other: ParallelTaskItem): number {
  const rank = ({ isActiveConv, tunnelState }: ParallelTaskItem) =>
    isActiveConv ? 0 : tunnelState === 'processing' ? 1 : 2
  return rank(one) - rank(other) || other.startedAt - one.startedAt
}
