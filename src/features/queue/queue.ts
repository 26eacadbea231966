import { computed, ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { Queue } from './contract'
import { createExecutionMode } from './executionMode'
import { createQueueList } from './lists/queueList'
import { createWaiting } from './waiting'

type Neighbours = Pick<
  Workspace,
  | 'attachments'
  | 'composer'
  | 'conversations'
  | 'delivery'
  | 'projects'
  | 'queue'
  | 'running'
  | 'server'
  | 'toast'
  | 'turns'
>

export function createTovinQueueModule(workspace: Neighbours): Queue {
  const list = createQueueList(workspace)
  const { items, openQueue, mergeLoadedQueue, mergeServerQueue, mergeServerItem, renameQueue, queuedCards } = list
  const { addToQueue, changeInQueue, syncQueuePersistence, resendUnconfirmed } = list
  const orders = later(async () => (await import('./orders')).createOrders(workspace, list))
  return {
    messageQueue: computed(() => items.value),
    openQueue,
    mergeLoadedQueue,
    mergeServerQueue,
    mergeServerItem,
    renameQueue,
    queuedCards,
    addToQueue,
    changeInQueue,
    syncQueuePersistence,
    resendUnconfirmed,
    ...createWaiting(workspace, list),
    ...offer(
      orders,
      'returnFromRemoved',
      'returnLeftBehind',
      'awaitFiles',
      'goWithoutLostFiles',
      'withdrawFromQueue',
      'finishInQueue',
      'removeFromQueue',
      'removeHeadOfQueue',
      'doRemoveFromQueue',
      'clearQueue',
      'doClearQueue',
      'removeAllFromQueue',
      'processNextInQueue',
      'forceRunQueuedItem',
      'openQueueCountdown',
      'closeQueueCountdown',
      'proceedToNextImmediately',
      'pauseQueueCountdown',
    ),
    showQueueCancelModal: ref(false),
    queueCancelCountdown: ref(10),
    ...createExecutionMode(workspace),
  }
}
