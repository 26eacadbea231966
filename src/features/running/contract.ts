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
  /** The card of its prompt, as this device or the server names it. */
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
  /** Its prompt is still on this device, perhaps with files that are being uploaded. */
  isStarting?: boolean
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
 * Every turn that runs or waits on the server, by conversation: the one place that knows. The list, the status line and
 * the cards follow it.
 */
export interface Running extends ParallelTasks {
  runningConversations: Readonly<Ref<Readonly<Record<string, RunningConversation>>>>
  /** What runs or waits in this conversation: its own turn, else a sub-task beside it. */
  turnIn(conversationId: string | null | undefined): RunningConversation | undefined
  runsIn(conversationId: string | null | undefined): boolean
  /**
   * A turn has begun or ended in this conversation since then: an answer of the server that was asked for before may be
   * older, and must neither revive the one nor end the other.
   */
  hasTurnedSince(conversationId: string, time: number): boolean
  /** Changes an entry, or makes it. What is not named stays, unless the entry is to be replaced. */
  updateRunning(conversationId: string, change: RunningConversation, how?: 'merge' | 'replace'): void
  /** The turn is no longer known here. One that was shown ends with `turns.endTurn`. */
  endRunning(conversationId: string): void
  /** The server has given the conversation another id. */
  moveRunning(fromId: string, toId: string): void
  /** Takes over what the server says of one turn, in a task or in its list of conversations. */
  upsertRunningConversationFromServerTask(conversationId: string, task: ServerTask): void
  /**
   * Takes over all tasks of the server: what it does not name has ended. Except for prompts on their way there, and for
   * the open conversation, whose own answer has to be brought to its end: answers whether that is left to do.
   */
  applyServerTasks(tasks: Record<string, ServerTask>): boolean

  isConvRunning(conversation: Conversation | null | undefined): boolean
  isConvTunnelWaiting(conversation: Conversation | null | undefined): boolean
  getConvQueuePosition(conversation: Conversation | null | undefined): number
  getConvQueuedCount(conversation: Conversation | null | undefined): number
}

export interface ParallelTasks {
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
