import type { FactorySubstep, FactoryTask } from '@/wire/factory'
import { isDone } from './progress'

const setSubsteps = (task: FactoryTask, status: string) =>
  task.substeps?.forEach((substep) => (substep.status = status))

const setGate = (task: FactoryTask, status: string) => {
  if (task.approvalGate) task.approvalGate.status = status
}

/** Done with everything that belongs to it. */
export function complete(task: FactoryTask) {
  task.status = 'done'
  setGate(task, 'approved')
  setSubsteps(task, 'done')
}

export function toggleDone(task: FactoryTask) {
  if (!isDone(task)) return complete(task)
  task.status = 'pending'
  setGate(task, 'pending')
  setSubsteps(task, 'pending')
}

/** The last substep that is done completes its task; one that is taken back opens a task that was done. */
export function toggleSubstep(substep: FactorySubstep, task: FactoryTask) {
  substep.status = isDone(substep) ? 'pending' : 'done'
  if (task.substeps?.every(isDone)) complete(task)
  else if (isDone(task)) {
    task.status = 'pending'
    setGate(task, 'pending')
  }
}

/** What the task has brought has to be done again, and then approved. */
export function sendBack(task: FactoryTask, note?: string) {
  task.status = 'waiting_approval'
  setGate(task, 'revision_requested')
  if (task.approvalGate && note) task.approvalGate.revisionNote = note
}
