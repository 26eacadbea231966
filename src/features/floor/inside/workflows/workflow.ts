import type { JobSections } from '@/text/jobFiles/jobFile'
import type { JobId } from '@/text/jobFiles/seed'
import type { projects } from '../seed/workflows/projects'

/** One of the three main lines, along which workflows run. */
export interface MasterStream {
  id: string
  code: string
  name: string
  badge: string
  icon: string
  color: string
  textColor: string
  bgColor: string
  borderColor: string
  description: string
  workflows: MasterWorkflow[]
}

export interface MasterWorkflow {
  id: string
  code: string
  name: string
  tagline: string
  icon: string
  /** Classes of its card's gradient. */
  color: string
  badge: string
  dept_scope: string
  trigger_condition: string
  task_codes: string[]
  linked_jobs: string[]
  /** The first one leads. */
  assigned_agents: string[]
  pipeline?: PipelineDesk[]
  department_scope: string
  purpose: string
  /** Need not match `task_codes`. */
  task_breakdown: WorkflowTask[]
  jobs: WorkflowJob[]
  project_id?: string
  projectName?: string
  projectIcon?: string
}

export interface WorkflowTask {
  code: string
  title: string
  agent: string
  desc: string
}

export interface PipelineDesk {
  step: number
  desk: string
  agent: string
  output: string
}

/** A job file as a workflow carries it: named by its file, or by the department that does it. */
export interface WorkflowJob extends JobSections {
  id: string
  name: string
  title?: string
  raw_name?: string
  path?: string
  file?: string
  dept?: string
  agent?: string
  authority?: string
}

export interface StreamSeed {
  id: string
  word: string
  name: string
  badge: string
  icon: string
  color: string
  /** The colour family of its classes. */
  tone: string
  description: string
  workflows: WorkflowSeed[]
}

type TaskSeed = [code: string, title: string, agent: string, desc: string]
type DeskSeed = [desk: string, agent: string, output: string]

export interface WorkflowSeed {
  number: string
  name: string
  icon: string
  color: string
  badge: string
  /** The core system where none is named; null belongs to nobody. */
  project?: keyof typeof projects | null
  departments: string[]
  tagline: string
  /** The tagline where none is written. */
  purpose?: string
  trigger: string
  agents: string[]
  jobs: JobId[]
  /** In place of the jobs' own files. */
  linksTo?: JobId[]
  tasks: TaskSeed[]
  /** In the breakdown, but not among the workflow's codes. */
  unlistedTasks?: TaskSeed[]
  pipeline?: DeskSeed[]
}
