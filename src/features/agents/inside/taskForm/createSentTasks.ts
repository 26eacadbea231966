import { shallowReactive, watch } from 'vue'
import { inTime } from '@/platform/requests/patience'
import { shownVersion } from '@/text/agents/departmentDocuments'
import { fileOutcome } from '@/text/agents/outcome'
import { answerTo } from '@/text/factory/answers'
import type { ConversationDetail } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { ProjectDepartment } from '../catalog/records'
import type { TaskConfigCard } from './taskForm'

interface SentTask {
  form: TaskConfigCard
  prompt: string
  conversationId: string
}

/**
 * Tasks that were sent, until they have their answers: only these move a task on and bring a version of its document.
 * One whose turn broke off may still be taken up again.
 */
export function createSentTasks(
  { agents: door, conversations, running, server }: Pick<Workspace, 'agents' | 'conversations' | 'running' | 'server'>,
  departmentOf: (form: TaskConfigCard) => ProjectDepartment,
) {
  const sent = shallowReactive(new Set<SentTask>())
  const placeOf = ({ conversationId }: SentTask) => conversations.currentIdOf(conversationId)
  const atRest = () => [...sent].filter((one) => !running.runsIn(placeOf(one)))

  // Whoever opens the agents' window wants to know it, too, and may have had no line before.
  watch(
    () => [door.showFactoryDmsModal.value, ...atRest().map(placeOf)].join(),
    () => new Set(atRest().map(placeOf)).forEach(look),
  )

  function follow(one: SentTask) {
    // The same words, sent again, get one answer.
    for (const other of sent) if (other.prompt === one.prompt) sent.delete(other)
    sent.add(one)
    const task = one.form.stepRef
    if (task?.isSample) Object.assign(task, { isSample: false, progress: 0 })
    if (task) task.request = 'asked'
  }

  async function look(id: string) {
    const address = `/api/conversations/${encodeURIComponent(id)}`
    const { body } = await server.get<ConversationDetail>(address, inTime())
    // A task may have been sent again: the last word on it counts.
    for (const one of atRest()) if (placeOf(one) === id) settle(one, answerTo(one.prompt, body?.messages ?? []))
  }

  function settle(one: SentTask, answer: ReturnType<typeof answerTo>) {
    if (!answer) return
    const task = one.form.stepRef
    if (task) task.request = answer.state === 'streaming' ? 'asked' : 'failed'
    if (answer.state === 'given up') sent.delete(one)
    if (answer.state !== 'finished') return
    sent.delete(one)
    if (task) Object.assign(task, { request: undefined, progress: 100 })
    shownVersion(fileOutcome(departmentOf(one.form), one.form))!.content += `\n\n${answer.text}`
  }

  return follow
}
