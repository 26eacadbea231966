import { computed, reactive, ref, watch } from 'vue'
import { findTaskByCode, getAgentTasks, type FactoryLine } from '@/text/factory/line'
import { notedHere } from '@/text/notedHere'
import type { FactoryAgent, FactoryTask } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import type { KeptApprovals } from '../approvals/keptApprovals'
import type { ChangeByHand } from '../chatSync/createChatSync'
import type { Drafts } from '@/ui/fields/drafts'
import type { Place } from '../place'
import { createListReading } from '../reading'
import { complete } from '../tasks/changes'
import { rosterOf } from './rosterOf'

interface Neighbours {
  line: FactoryLine
  place: Place
  project: { id: string }
  tell(words: string, forMs: number): void
  changeByHand: ChangeByHand
  drafts: Drafts
  keptApprovals: KeptApprovals
  close(): void
}

/** The agents of the project, and the decisions for which they wait. */
export function createRoster(
  { composer, server }: Pick<Workspace, 'composer' | 'server'>,
  { line, place, project, tell, changeByHand, drafts, keptApprovals, close }: Neighbours,
) {
  const projectOperationalAgents = ref<FactoryAgent[]>([])
  const forgetAgents = () => void (projectOperationalAgents.value = [])
  watch(() => project.id, forgetAgents, { flush: 'sync' })
  const message = drafts.field(() => `message ${project.id}`)

  const read = createListReading<'agents', FactoryAgent>(server, project, {
    path: '/api/factory/project-agents',
    field: 'agents',
    failure: '[PROJECT AGENTS FETCH ERR]',
  })
  async function fetchProjectAgents(projectId = project.id) {
    const agents = await read(projectId.toLowerCase())
    if (!agents) return
    projectOperationalAgents.value = agents.map((agent) => ({
      ...agent,
      skills: agent.skills ?? [],
      hasPendingApproval: agent.hasPendingApproval && !keptApprovals.timeOf(reportOf(agent)),
    }))
  }

  /** What an agent waits for a word on. His next report is another one. */
  const reportOf = ({ id, lastReport }: FactoryAgent) => `${project.id} ${id}: ${lastReport}`

  const evaluatingAgents = computed(() => rosterOf(project.id, line.agents, projectOperationalAgents.value))
  const everybody = computed(() => [
    ...new Set([...evaluatingAgents.value, ...projectOperationalAgents.value, ...line.agents]),
  ])
  const currentAgent = computed(() => everybody.value.find(({ id }) => id === place.selectedAgentId) ?? line.agents[0]!)

  const waitingTasksOf = (agent: FactoryAgent) =>
    getAgentTasks(line, agent.id).filter(({ status }) => status === 'waiting_approval')
  const awaitsDecision = (agent: FactoryAgent) => agent.hasPendingApproval || waitingTasksOf(agent).length > 0
  /** Each task at its gate is a decision of its own; an agent may also wait for a word on its report alone. */
  const decisions = computed(() =>
    everybody.value.filter(awaitsDecision).flatMap((agent): { agent: FactoryAgent; task?: FactoryTask }[] => {
      const tasks = waitingTasksOf(agent)
      return tasks.length ? tasks.map((task) => ({ agent, task })) : [{ agent }]
    }),
  )
  const pendingApprovalsCount = computed(() => decisions.value.length)

  /** Grants what the agent waits for: its flag goes, and the task that waited is done. */
  function approveAgent(agent: FactoryAgent, waiting: FactoryTask | undefined = waitingTasksOf(agent)[0]) {
    const isReported = agent.hasPendingApproval
    if (isReported) keptApprovals.keep(reportOf(agent), server.now())
    agent.hasPendingApproval = false
    const task = waiting && findTaskByCode(line, waiting.code)
    if (task) changeByHand(task, complete)
    const outcome = [
      `✓ ${agent.name} için karar onaylandı.`,
      task && `Görev [${task.code}] ${task.title} tamamlandı.`,
      isReported && `${notedHere('gönderim')}.`,
    ]
    tell(outcome.filter(Boolean).join(' '), 4500)
  }

  /** The owner writes the rest himself: the prompt stands in the chat, ready to go on. */
  function prepare(text: string) {
    close()
    void composer.preparePrompt(text)
  }

  function requestReportRevision(agent: FactoryAgent, task: FactoryTask | undefined = waitingTasksOf(agent)[0]) {
    // Read back out of the chat, the code in front of the word keeps the task waiting for its approval.
    const wish = task ? `${task.code} revize et • ${task.title}: ` : 'son raporunu şu yönde revize et: '
    prepare(`@${agent.name} ${wish}`)
  }

  function sendMessage() {
    const text = message.value.trim()
    if (!text) return
    message.value = ''
    prepare(text)
  }

  return reactive({
    projectOperationalAgents,
    message,
    fetchProjectAgents,
    evaluatingAgents,
    currentAgent,
    decisions,
    pendingApprovalsCount,
    waitingTasksOf,
    awaitsDecision,
    approveAgent,
    requestReportRevision,
    sendMessage,
    prepare,
    tasksOf: (agent: FactoryAgent) => getAgentTasks(line, agent.id),
  })
}
