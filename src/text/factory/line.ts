import type { ApprovalGate, FactoryAgent, FactoryDepartment, FactoryStatus, FactoryTask } from '@/wire/factory'

/** The factory's line: departments with their tasks in order, and the agents that carry them. */
export interface FactoryLine {
  departments: FactoryDepartment[]
  agents: FactoryAgent[]
}

/** An agent that nobody knows has a name and a face, and nothing else. */
export type NamedAgent = Pick<FactoryAgent, 'name' | 'avatar'> & Partial<FactoryAgent>

/** What a task needs before it can begin. */
export interface PreFlightEntry {
  code: string
  title: string
  status: FactoryStatus
  file: string | null
  agent: NamedAgent | null
}

/** One station of the way that begins at a task. */
export interface PipelineStep {
  stepNum: number
  code: string
  title: string
  agent: NamedAgent
  file: string | null
  approval: ApprovalGate | null
  isCurrent: boolean
}

const LONGEST_CHAIN = 5

export const tasksOf = (department: FactoryDepartment) => department.groups.flatMap((group) => group.tasks)

export const findTaskByCode = ({ departments }: FactoryLine, code: string): FactoryTask | null =>
  departments.flatMap(tasksOf).find((task) => task.code === code) ?? null

const departmentOf = ({ departments }: FactoryLine, code: string) =>
  departments.find((department) => tasksOf(department).some((task) => task.code === code))

export const getTaskDeptName = (line: FactoryLine, code: string) => departmentOf(line, code)?.name ?? 'Departman'

export const getTaskTitleByCode = (line: FactoryLine, code: string) => findTaskByCode(line, code)?.title ?? ''

export const getAgent = ({ agents }: FactoryLine, id: string): NamedAgent =>
  agents.find((agent) => agent.id === id) ?? { name: 'Tovin Ajanı', avatar: '🤖' }

/** An agent's tasks with their departments. What a task holds stays shared with the line. */
export const getAgentTasks = ({ departments }: FactoryLine, agentId: string) =>
  departments.flatMap((department) =>
    tasksOf(department)
      .filter((task) => task.assignedAgentId === agentId)
      .map((task) => ({ ...task, deptName: department.name, deptId: department.id })),
  )

/** The file that a task has produced, else the one that it will. */
export const fileOf = (task: FactoryTask) => task.outputDoc?.name || task.expectedFile || null

export const getPreFlightTasks = (line: FactoryLine, task: FactoryTask | null): PreFlightEntry[] =>
  (task?.dependsOn ?? []).map((code) => {
    const needed = findTaskByCode(line, code)
    return {
      code,
      title: needed?.title ?? 'Önkoşul Görevi',
      status: needed?.status ?? 'pending',
      file: needed && fileOf(needed),
      agent: needed && getAgent(line, needed.assignedAgentId),
    }
  })

export const isPreFlightAllDone = (line: FactoryLine, task: FactoryTask | null) =>
  getPreFlightTasks(line, task).every((entry) => entry.status === 'done')

/** The task and what follows it, each time the first one that is unlocked. */
export function getDownstreamPipeline(line: FactoryLine, task: FactoryTask | null): PipelineStep[] {
  const chain: FactoryTask[] = []
  let next = task
  while (next && chain.length < LONGEST_CHAIN && !chain.some((one) => one.code === next!.code)) {
    chain.push(next)
    next = next.unlocks[0] ? findTaskByCode(line, next.unlocks[0]) : null
  }
  return chain.map((one, at) => ({
    stepNum: at + 1,
    code: one.code,
    title: one.title,
    agent: getAgent(line, one.assignedAgentId),
    file: fileOf(one),
    approval: one.approvalGate ?? null,
    isCurrent: at === 0,
  }))
}

/** How a state is coloured; each screen has colours of its own for these words. */
export type StatusTone = 'done' | 'running' | 'waiting' | 'idle'

const tones: Record<string, StatusTone> = { done: 'done', running: 'running', waiting_approval: 'waiting' }
export const toneOf = (status: FactoryStatus | undefined): StatusTone => tones[status ?? ''] ?? 'idle'

/** The tone of a badge that names another task; null when no task has that code. */
export const getDepTone = (line: FactoryLine, code: string) => {
  const task = findTaskByCode(line, code)
  return task && toneOf(task.status)
}

const icons: Record<StatusTone, string> = { done: '✓', running: '⚙', waiting: '!', idle: '⏳' }
export const getDepStatusIcon = (line: FactoryLine, code: string) => {
  const tone = getDepTone(line, code)
  return tone ? icons[tone] : '•'
}

/** Green from 90 percent, cyan from 50, amber below. */
export const progressTone = (percent: number) => (percent >= 90 ? 'high' : percent >= 50 ? 'middle' : 'low')

/** The element that shows a task on its department's screen. */
export const taskElementId = (code: string) => `task-code-${code.replace('.', '-')}`

/** Back to the start. Only a gate that was passed has to be passed again. */
export function resetTask(task: FactoryTask) {
  task.status = 'pending'
  if (task.approvalGate?.status === 'approved') task.approvalGate.status = 'waiting'
  for (const substep of task.substeps ?? []) substep.status = 'pending'
}

export function approveTask(task: FactoryTask) {
  task.status = 'done'
  if (task.approvalGate) task.approvalGate.status = 'approved'
}
