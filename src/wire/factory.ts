/** Where a task of the factory's line stands. A word that nobody knows counts as pending. */
export type FactoryStatus = 'pending' | 'running' | 'waiting_approval' | 'done' | (string & {})

export interface FactoryDepartment {
  id: string
  name: string
  icon: string
  /** Whole percent, as the record states it; what is really done is counted. */
  progress: number
  description: string
  groups: FactoryTaskGroup[]
}

export interface FactoryTaskGroup {
  id: string
  code: string
  title: string
  tasks: FactoryTask[]
}

export interface FactoryTask {
  id: string
  /** The department's number, a point and the place in the department; tasks name each other by it. */
  code: string
  title: string
  desc: string
  status: FactoryStatus
  tddBadge?: { text: string; color: string }
  assignedAgentId: string
  usedSkills?: string[]
  inputContract?: string
  dependsOn: string[]
  /** The first one is the way that the line goes on. */
  unlocks: string[]
  expectedFile?: string
  outputDoc?: DmsDocument | null
  approvalGate?: ApprovalGate | null
  substeps?: FactorySubstep[]
}

export interface FactorySubstep {
  id: string
  code: string
  title: string
  status: FactoryStatus
  metric: string
}

export interface ApprovalGate {
  required: boolean
  title: string
  approver: string
  approverAgentId?: string
  status: 'pending' | 'waiting' | 'approved' | 'revision_requested' | (string & {})
  revisionNote?: string
}

export interface FactoryAgent {
  id: string
  name: string
  avatar: string
  title: string
  shortTitle?: string
  shortName?: string
  roleTitle?: string
  councilMembers?: string
  bio: string
  focus: string
  redLine: string
  hasPendingApproval: boolean
  lastReport: string
  skills: FactorySkill[]
}

export interface FactorySkill {
  name: string
  icon: string
  type: string
  desc: string
}

/** A document of the project's store. One that a task has just produced may have a name and a text only. */
export interface DmsDocument {
  name: string
  /** Names it where it has no name. */
  code?: string
  dept?: string
  version?: string
  icon?: string
  assignedAgentId?: string
  summary?: string
  /** Newest first. */
  versions?: DmsDocumentVersion[]
  path?: string
  isHtml?: boolean
  previewUrl?: string
  content?: string
  author?: string
  date?: string
  /** This page has made it up: to show what a document looks like, or to tell of one that is yet to be made. */
  standsFor?: 'example' | 'plan'
}

export interface DmsDocumentVersion {
  version: string
  author: string
  date: string
  isCurrent: boolean
  summary: string
  content: string
}

/** A playbook: tasks of the line in an order of its own. */
export interface FactoryWorkflow {
  id: string
  code: string
  name: string
  tagline?: string
  icon?: string
  badge?: string
  /** Two or three tones that nothing shows yet. */
  color?: string
  /** Some may name tasks that the line does not have. */
  task_codes?: string[]
  dept_scope?: string
  trigger_condition?: string
  /** A production line of its own, desk by desk. */
  pipeline?: WorkflowStation[]
}

export interface WorkflowStation {
  step: number
  desk: string
  agent: string
  output: string
}

/** A feature on its way through the factory, as the server keeps it. */
export interface FactoryFeature {
  id: string
  code: string
  project_id: string
  title: string
  description?: string
  status: 'in_progress' | 'staging_ready' | 'live' | (string & {})
  progress?: number
  branch?: string
  created_at?: string
  /** In the order in which they run. */
  steps?: FeatureStep[]
}

export interface FeatureStep {
  id: string
  code: string
  title: string
  desc?: string
  agentName?: string
  skill?: string
  /** A path. */
  expectedFile?: string
  status: 'passed' | 'running' | 'waiting' | (string & {})
}
