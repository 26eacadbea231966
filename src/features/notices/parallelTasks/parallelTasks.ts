import { ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { ParallelTasks } from '../contract'

const TICK_MS = 1000

type Neighbours = Pick<
  Workspace,
  'catchingUp' | 'conversations' | 'notices' | 'projects' | 'reading' | 'screens' | 'transcript'
>

/** The list of everything that runs or waits in any project. */
export function createParallelTasksList(workspace: Neighbours): ParallelTasks {
  const wayToPrompt = later(async () => (await import('./wayToPrompt')).createWayToPrompt(workspace))
  const showParallelTasksModal = ref(false)
  const parallelModalTick = ref(0)
  let ticker: ReturnType<typeof setInterval> | undefined

  const tick = () => (showParallelTasksModal.value ? (parallelModalTick.value = Date.now()) : clearInterval(ticker))

  function openParallelTasksModal() {
    showParallelTasksModal.value = true
    tick()
    clearInterval(ticker)
    ticker = setInterval(tick, TICK_MS)
    void workspace.catchingUp.checkActiveChatStatus(true)
  }

  function closeParallelTasksModal() {
    showParallelTasksModal.value = false
    clearInterval(ticker)
  }

  return {
    showParallelTasksModal,
    parallelModalTick,
    openParallelTasksModal,
    closeParallelTasksModal,
    ...offer(wayToPrompt, 'focusParallelTaskItem'),
  }
}
