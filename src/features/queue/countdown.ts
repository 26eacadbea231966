import type { Workspace } from '@/workspace'

const SECONDS = 10

/** After a stop, the next prompt starts by itself unless the owner decides otherwise in time. */
export function createQueueCountdown(workspace: Pick<Workspace, 'queue' | 'toast'>) {
  const { showQueueCancelModal, queueCancelCountdown } = workspace.queue
  let timer: ReturnType<typeof setInterval> | undefined

  function openQueueCountdown() {
    closeQueueCountdown()
    queueCancelCountdown.value = SECONDS
    showQueueCancelModal.value = true
    timer = setInterval(() => {
      queueCancelCountdown.value--
      if (queueCancelCountdown.value <= 0) proceedToNextImmediately()
    }, 1000)
  }

  function closeQueueCountdown() {
    clearInterval(timer)
    showQueueCancelModal.value = false
  }

  function proceedToNextImmediately() {
    closeQueueCountdown()
    void workspace.queue.processNextInQueue()
  }

  function pauseQueueCountdown() {
    closeQueueCountdown()
    workspace.toast.showGuideToast('⏸️ Kalan istemler sırada bekletiliyor.')
  }

  return {
    openQueueCountdown,
    closeQueueCountdown,
    proceedToNextImmediately,
    pauseQueueCountdown,
  }
}
