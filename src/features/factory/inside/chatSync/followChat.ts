import { approveTask } from '@/text/factory/line'
import type { DmsDocument, FactoryTask } from '@/wire/factory'
import { complete } from '../tasks/changes'
import { isDone } from '../tasks/progress'
import type { PromptReading } from './promptReading'

/** A transcript as the line sees it: what was asked for, and what became of it. */
export type ChatStep =
  { prompt: PromptReading; askedAt: number } | { answer: 'streaming' | 'broken' } | { answer: 'finished'; text: string }

interface Following {
  /** The first prompts, as many as this, don't count: the owner has changed the task by hand since. */
  since: number
  /** What was asked for before has been settled. */
  approvedAt: number
  documentOf(text: string): DmsDocument
}

/** Moves a task to where the chat has brought it. */
export function followChat(task: FactoryTask, steps: ChatStep[], { since, approvedAt, documentOf }: Following) {
  let prompts = 0
  let isAsked = false
  /** Whoever only names a task may ask something about its file: the answer is none. */
  let isOrdered = false
  let isBroken = false
  for (const step of steps) {
    if ('prompt' in step) {
      if (prompts++ < since) continue
      const { prompt, askedAt } = step
      const isRevised = prompt.revises.has(task.code)
      const isStarted = prompt.starts.has(task.code)
      if (isBroken && !prompt.goesOn) isAsked = isOrdered = false
      isBroken = false
      isAsked ||= isRevised || isStarted
      isOrdered ||= isRevised || (isStarted && prompt.isOrder === true)
      if (isAsked && task.status === 'pending') task.status = 'running'
      if (isRevised && askedAt < approvedAt) complete(task)
      else decide(task, prompt)
    } else if (isAsked) {
      isBroken = step.answer === 'broken'
      if (step.answer === 'streaming' && task.status === 'pending') task.status = 'running'
      if (isBroken && task.status === 'running') task.status = 'pending'
      if (step.answer !== 'finished') continue
      finish(task)
      if (task.expectedFile && (isOrdered || !task.outputDoc)) task.outputDoc = documentOf(step.text)
      isAsked = isOrdered = false
    }
  }
}

/** In one and the same prompt, asking for changes weighs more than approving. */
function decide(task: FactoryTask, { approves, revises, isSentBack }: PromptReading) {
  if (!task.approvalGate) return
  if (revises.has(task.code)) {
    task.approvalGate.status = 'revision_requested'
    if (isSentBack) task.status = 'waiting_approval'
  } else if (approves.has(task.code)) approveTask(task)
}

/** What was sent back waits for its approval, however well the answer ended. */
function finish(task: FactoryTask) {
  if (isDone(task)) return
  if (task.approvalGate?.status === 'revision_requested') task.status = 'waiting_approval'
  else complete(task)
}
