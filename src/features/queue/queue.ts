import { computed } from 'vue'
import type { Workspace } from '@/workspace'
import type { Queue } from './contract'
import { createQueueCountdown } from './countdown'
import { createExecutionMode } from './executionMode'
import { createQueueList } from './list'
import { createOrders } from './orders'
import { createWaiting } from './waiting'

type Neighbours = Pick<
  Workspace,
  'composer' | 'conversations' | 'delivery' | 'projects' | 'queue' | 'running' | 'server' | 'toast' | 'turns'
>

export function createTovinQueueModule(workspace: Neighbours): Queue {
  const list = createQueueList(workspace)
  const { items, openQueue, takeLoadedQueue, takeServerQueue, takeServerItem, renameQueue, queuedCards } = list
  const { addToQueue, changeInQueue, takeUploadedFiles, withdrawFromQueue, syncQueuePersistence, resendUnconfirmed } =
    list
  return {
    messageQueue: computed(() => items.value),
    openQueue,
    takeLoadedQueue,
    takeServerQueue,
    takeServerItem,
    renameQueue,
    queuedCards,
    addToQueue,
    changeInQueue,
    takeUploadedFiles,
    withdrawFromQueue,
    syncQueuePersistence,
    resendUnconfirmed,
    ...createWaiting(workspace, list),
    ...createOrders(workspace, list),
    ...createQueueCountdown(workspace),
    ...createExecutionMode(workspace),
  }
}
