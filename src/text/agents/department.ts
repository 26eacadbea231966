interface Task {
  id: string
  title: string
}

interface Agent {
  tasks: Task[]
}

/** A department with what its set-up steps add up to. Its lists stay the stored ones, so that edits reach them. */
export function withProgress<Department extends { setupSteps: { progress: number }[] }>(department: Department) {
  const progress = department.setupSteps.map((step) => step.progress)
  const count = (matches: (percent: number) => boolean) => progress.filter(matches).length
  const totalSteps = progress.length || 1
  return {
    ...department,
    totalSteps,
    completedSteps: count((percent) => percent === 100),
    inProgressSteps: count((percent) => percent > 0 && percent < 100),
    notStartedSteps: count((percent) => percent === 0),
    completionPct: Math.round(progress.reduce((sum, percent) => sum + percent, 0) / totalSteps),
  }
}

/** The agent whose task it is, by id or title, else the first one. */
export function agentForTask<One extends Agent>(agents: One[], task?: Task | null): One | undefined {
  const isMeant = ({ id, title }: Task) => id === task?.id || title === task?.title
  return agents.find(({ tasks }) => tasks.some(isMeant)) ?? agents[0]
}

/** What the chosen agent can be asked for; without one, or where he has no task, what the whole department can. */
export function tasksOnShow<One extends Task>(
  { specialistAgents, setupSteps }: { specialistAgents: { tasks: One[] }[]; setupSteps: One[] },
  chosen?: { tasks: One[] } | null,
): One[] {
  if (chosen?.tasks.length) return chosen.tasks
  const all = specialistAgents.flatMap(({ tasks }) => tasks)
  return all.length ? all : setupSteps
}
