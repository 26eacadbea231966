import type { VersionedDocument as DepartmentDocument } from '@/text/departments/documents'

export type { DepartmentDocument }

/** Whatever the owner can give to an agent: a task, a set-up step, or one that was only named. */
export interface Task {
  id: string
  title: string
  desc: string
  prompt?: string
}

export interface AgentTask extends Task {
  /** Whole percent. */
  progress: number
  prompt: string
  dependsOn?: string[]
  unlocks?: string[]
  expectedFile?: string | null
  approvalGate?: object | null
}

export interface SetupStep extends Task {
  /** Whole percent. */
  progress: number
}

export interface SpecialistAgent {
  id: string
  name: string
  avatar: string
  roleTitle: string
  duty?: string
  roleDesc: string
  vision?: string
  quarterlyGoals?: string
  status: string
  tasks: AgentTask[]
}

export interface DepartmentRoutine {
  id: string
  title: string
  desc: string
  /** In words; nothing runs by it. */
  schedule: string
  lastRun: string
  targetConfig: string
  active: boolean
}

export interface DepartmentHistoryEntry {
  id: string
  title: string
  detail: string
  time: string
  status: string
}

export interface ProjectDepartment {
  id: string
  icon: string
  name: string
  naturalDesc: string
  uptime: string
  healthLatency: string
  serviceHealth: string
  subAreas?: { id: string; icon: string; title: string; desc: string }[]
  /** The first one stands in where none is chosen. */
  specialistAgents: SpecialistAgent[]
  setupSteps: SetupStep[]
  routines: DepartmentRoutine[]
  /** Newest first. */
  documents: DepartmentDocument[]
  /** Newest first. */
  history: DepartmentHistoryEntry[]
  liveOutputTitle: string
  liveOutputSummary: string
  metrics: { label: string; value: string }[]
}
