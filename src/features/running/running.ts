import { computed, ref } from 'vue'
import { notYet } from '@/platform/notYet'
import type { Running } from './contract'

export function createTovinRunningModule(): Running {
  const zero = computed(() => 0)
  return {
    runningConversations: ref({}),
    updateRunning: notYet('updateRunning'),
    endRunning: notYet('endRunning'),
    moveRunning: notYet('moveRunning'),
    upsertRunningConversationFromServerTask: notYet('upsertRunningConversationFromServerTask'),
    applyServerTasks: notYet('applyServerTasks'),
    isConvRunning: notYet('isConvRunning'),
    isConvTunnelWaiting: notYet('isConvTunnelWaiting'),
    getConvQueuePosition: notYet('getConvQueuePosition'),
    getConvQueuedCount: notYet('getConvQueuedCount'),
    isActiveConvWaitingInTunnel: computed(() => false),
    activeTunnelQueuePosition: zero,
    activeTunnelQueueTotal: zero,
    currentProjectBackgroundRunningCount: zero,
    currentProjectBackgroundWaitingCount: zero,
    activeParallelCount: zero,
    totalParallelQueuedCount: zero,
    activeParallelDisplayLabel: computed(() => '0'),
    activeParallelTasksList: computed(() => []),
  }
}
