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
}

export interface DmsDocumentVersion {
  version: string
  author: string
  date: string
  isCurrent: boolean
  summary: string
  content: string
}
