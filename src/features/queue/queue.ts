import { computed, ref } from 'vue'
import { notYet } from '@/platform/notYet'
import type { QueueItem } from '@/wire/prompts'
import type { Queue } from './contract'

export function createTovinQueueModule(): Queue {
  return {
    messageQueue: computed((): QueueItem[] => []),
    displayedMessageQueue: computed((): QueueItem[] => []),
    showQueueCancelModal: ref(false),
    queueCancelCountdown: ref(10),
    queueExecutionMode: ref('async_parallel'),
    openQueue: notYet('openQueue'),
    takeLoadedQueue: notYet('takeLoadedQueue'),
    takeServerQueue: notYet('takeServerQueue'),
    takeServerItem: notYet('takeServerItem'),
    renameQueue: notYet('renameQueue'),
    queuedCards: notYet('queuedCards'),
    resendUnconfirmed: notYet('resendUnconfirmed'),
    addToQueue: notYet('addToQueue'),
    changeInQueue: notYet('changeInQueue'),
    syncQueuePersistence: notYet('syncQueuePersistence'),
    removeFromQueue: notYet('removeFromQueue'),
    removeHeadOfQueue: notYet('removeHeadOfQueue'),
    doRemoveFromQueue: notYet('doRemoveFromQueue'),
    clearQueue: notYet('clearQueue'),
    doClearQueue: notYet('doClearQueue'),
    processNextInQueue: notYet('processNextInQueue'),
    forceRunQueuedItem: notYet('forceRunQueuedItem'),
    isMessageQueued: notYet('isMessageQueued'),
    getQueuePositionNum: notYet('getQueuePositionNum'),
    getQueuePosition: notYet('getQueuePosition'),
    getQueueTotalCount: notYet('getQueueTotalCount'),
    purgeQueuedPromptFromLocalState: notYet('purgeQueuedPromptFromLocalState'),
    proceedToNextImmediately: notYet('proceedToNextImmediately'),
    pauseQueueCountdown: notYet('pauseQueueCountdown'),
    closeQueueCountdown: notYet('closeQueueCountdown'),
    fetchQueueExecutionMode: notYet('fetchQueueExecutionMode'),
    setQueueExecutionMode: notYet('setQueueExecutionMode'),
  }
}
