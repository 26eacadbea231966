import { computed, watch } from 'vue'
import { calendarDay } from '@/text/clock'
import { stateOf, turnsIn } from '@/text/factory/answers'
import { getAgent, tasksOf, type FactoryLine } from '@/text/factory/line'
import { isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { DmsDocument, FactoryTask } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import { type ChatStep, followChat } from './followChat'
import type { KeptApprovals } from '../approvals/keptApprovals'
import { isDone } from '../tasks/progress'
import type { ReadPrompt } from './promptReading'

interface Neighbours {
  line: FactoryLine
  project: { id: string }
  readPrompt: ReadPrompt
  keptApprovals: KeptApprovals
}

/** Changes a task as its owner wants it. From there on only what follows in the chat moves it. */
export type ChangeByHand = (task: FactoryTask, change: (task: FactoryTask) => void) => void

/** Keeps the line's tasks where the open conversation has brought them, and the owner himself. */
export function createChatSync(
  { conversations, server }: Pick<Workspace, 'conversations' | 'server'>,
  { line, project, readPrompt, keptApprovals }: Neighbours,
) {
  const tasks = line.departments.flatMap(tasksOf)
  /** How many prompts stood in the chat when the owner last changed a task by hand. */
  const inHand = new Map<string, number>()

  function stepOf(message: ChatMessage): ChatStep {
    if (isPrompt(message)) return { prompt: readPrompt(message.text ?? ''), askedAt: timeOf(message) }
    const answer = stateOf(message)
    return answer === 'finished' ? { answer, text: message.text } : { answer }
  }

  const steps = computed(() => turnsIn(conversations.messages.value).map(stepOf))
  const promptCount = () => steps.value.filter((step) => 'prompt' in step).length

  function documentOf(task: FactoryTask, content: string): DmsDocument {
    return {
      name: task.expectedFile!,
      version: 'v1.0',
      author: getAgent(line, task.assignedAgentId).name,
      date: calendarDay(),
      summary: `${task.code} canlı sohbet çıktısı`,
      content,
    }
  }

  function syncChatWithPipelineTasks() {
    if (!steps.value.length) return
    const count = promptCount()
    for (const task of tasks) {
      const since = Math.min(inHand.get(task.code) ?? 0, count)
      if (inHand.has(task.code)) inHand.set(task.code, since)
      followChat(task, steps.value, {
        since,
        approvedAt: keptApprovals.timeOf(approvalOf(project.id, task.code)),
        documentOf: (text) => documentOf(task, text),
      })
    }
  }

  watch(steps, syncChatWithPipelineTasks, { immediate: true })

  const changeByHand: ChangeByHand = (task, change) => {
    inHand.set(task.code, promptCount())
    change(task)
    if (isDone(task)) keepApproval(project.id, task.code)
    else keptApprovals.forget(approvalOf(project.id, task.code))
  }

  /** Prompts of this device carry its own clock's time until the server has written them down. */
  function keepApproval(projectId: string, code: string) {
    const times = conversations.messages.value.filter(isPrompt).map(timeOf)
    keptApprovals.keep(approvalOf(projectId, code), Math.max(server.now(), ...times) + 1)
  }

  return { changeByHand, keepApproval }
}

/** A task's code says where it stands in the line, and each project has a line of its own. */
const approvalOf = (projectId: string, code: string) => `${projectId} ${code}`

const timeOf = ({ created_at }: ChatMessage) => Date.parse(created_at ?? '') || 0
