/** A title that begins with the project's name keeps it; the prompt of a task names the project elsewhere. */
type Work = [title: string, desc: string, progress: number]

export interface AgentSeed {
  id: string
  name: string
  avatar: string
  roleTitle: string
  duty?: string
  roleDesc: string
  vision?: string
  quarterlyGoals?: string
  tasks: Work[]
}

export interface DocumentSeed {
  title: string
  format: string
  agentId: string
  agentName: string
  /** Oldest first; the last one is on show. */
  versions: [v: string, date: string, summary: string, text: string][]
}

/** What a department of a project begins with. Its code begins the ids of all that it holds. */
export interface DepartmentSeed {
  id: string
  code: string
  icon: string
  name: string
  naturalDesc: string
  subAreas?: [id: string, icon: string, title: string, desc: string][]
  agents: AgentSeed[]
  steps: Work[]
  routines: [title: string, desc: string, schedule: string, target: string][]
  documents: DocumentSeed[]
  history: [title: string, detail: string, time: string, status: string][]
}
