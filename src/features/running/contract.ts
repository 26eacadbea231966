import type { ComputedRef, Ref } from 'vue'
import type { Conversation } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import type { ServerTask, ToolCall } from '@/wire/tasks'

/** A turn that runs or waits on the server. Its writers know different parts of it. */
export interface RunningConversation {
  conversationId?: string
  /** The conversation whose prompt began this parallel sub-task. */
  parentConversationId?: string
  isParallelSubtask?: boolean
  projectId?: string
  projectName?: string
  projectIcon?: string
  subprojectId?: string | null
  subprojectName?: string | null
  subprojectIcon?: string | null
  title?: string
  partNumber?: number | null
  prompt?: string
  promptSummary?: string
  /** The card from which this device started the turn. */
  firstPromptId?: string
  firstPromptText?: string
  queuedPrompts?: QueueItem[]
  queuedPromptsCount?: number
  /** Epoch milliseconds. */
  startedAt?: number
  model?: string | null
  /** The turn waits in the server's tunnel queue, or runs. */
  tunnelState?: 'waiting' | 'processing'
  queuePosition?: number
  queueTotal?: number
  /** The file whose lock a waiting turn needs. */
  lockedFile?: string | null
  statusText?: string
  activeTool?: ToolCall | null
}

export interface ParallelTaskItem {
  conversationId: string
  projectId: string
  projectName: string
  projectIcon: string
  subprojectId: string | null
  subprojectName: string | null
  subprojectIcon: string | null
  title: string
  partNumber: number | null
  prompt: string
  promptSummary: string
  tunnelState: 'waiting' | 'processing'
  statusText: string
  startedAt: number
  elapsedSec: number
  queuedPrompts: QueueItem[]
  queuedPromptsCount: number
  isActiveConv: boolean
  isSameProject: boolean
  isRunningNow: boolean
}

/**
 * Every turn that runs or waits on the server, by conversation. An entry and the conversation's place in the list say
 * the same, because only these operations change them.
 */
export interface Running {
  runningConversations: Readonly<Ref<Readonly<Record<string, RunningConversation>>>>
  /** Changes an entry, or makes it. What is not named stays, unless the entry is to be replaced. */
  updateRunning(conversationId: string, change: RunningConversation, how?: 'merge' | 'replace'): void
  /** The turn has ended, whichever way. */
  endRunning(conversationId: string): void
  /** The server has given the conversation another id. */
  moveRunning(fromId: string, toId: string): void
  upsertRunningConversationFromServerTask(conversationId: string, task: ServerTask): void
  /** Takes over all tasks of the server: what it does not name has ended, unless it is spared. */
  applyServerTasks(tasks: Record<string, ServerTask>, isSpared?: (conversationId: string) => boolean): void

  isConvRunning(conversation: Conversation | null | undefined): boolean
  isConvTunnelWaiting(conversation: Conversation | null | undefined): boolean
  getConvQueuePosition(conversation: Conversation | null | undefined): number
  getConvQueuedCount(conversation: Conversation | null | undefined): number

  isActiveConvWaitingInTunnel: ComputedRef<boolean>
  activeTunnelQueuePosition: ComputedRef<number>
  activeTunnelQueueTotal: ComputedRef<number>

  currentProjectBackgroundRunningCount: ComputedRef<number>
  currentProjectBackgroundWaitingCount: ComputedRef<number>
  activeParallelCount: ComputedRef<number>
  totalParallelQueuedCount: ComputedRef<number>
  /** "2", or "2+3" when three prompts wait behind the two that run. */
  activeParallelDisplayLabel: ComputedRef<string>
  /** The same in words, for a title. */
  activeParallelSummary: ComputedRef<string>
  /** The open conversation first, then what runs, then what waits. */
  activeParallelTasksList: ComputedRef<ParallelTaskItem[]>
  /** The open conversation where prompts wait in it although nothing runs there. */
  waitingOpenConversation: ComputedRef<ParallelTaskItem | null>
}
