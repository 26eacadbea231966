import type { DepartmentDocument } from '@/text/agents/departmentDocuments'

export type { DepartmentDocument }

/** Whatever the owner can give to an agent: a task, a set-up step, or one that was only named. */
export interface Task {
  id: string
  title: string
  desc: string
  prompt?: string
}

export interface Progress {
  /** Whole percent. */
  progress: number
  /** It comes with the page: nobody has worked on it yet. */
  isSample?: boolean
  /** It was sent to its agent, who has not answered yet, or broke off. */
  request?: 'asked' | 'failed'
}

export interface AgentTask extends Task, Progress {
  prompt: string
  dependsOn?: string[]
  unlocks?: string[]
  expectedFile?: string | null
  approvalGate?: object | null
}

export interface SetupStep extends Task, Progress {}

export interface SpecialistAgent {
  id: string
  name: string
  avatar: string
  roleTitle: string
  duty?: string
  roleDesc: string
  vision?: string
  quarterlyGoals?: string
  tasks: AgentTask[]
}

export interface DepartmentRoutine {
  id: string
  title: string
  desc: string
  /** In words; nothing runs by it. */
  schedule: string
  targetConfig: string
}

export interface DepartmentHistoryEntry {
  id: string
  title: string
  detail: string
  time: string
  status: string
  /** It comes with the page, and never happened. */
  isSample?: boolean
  /** Written by the owner: where it stands instead of where it was meant to go. */
  whereabouts?: string
}

export interface ProjectDepartment {
  id: string
  icon: string
  name: string
  naturalDesc: string
  subAreas?: { id: string; icon: string; title: string; desc: string }[]
  /** The first one stands in where none is chosen. */
  specialistAgents: SpecialistAgent[]
  setupSteps: SetupStep[]
  routines: DepartmentRoutine[]
  /** Newest first. */
  documents: DepartmentDocument[]
  /** Newest first. */
  history: DepartmentHistoryEntry[]
  /** Of the task that was sent last; empty before the first one. */
  liveOutputTitle: string
  liveOutputSummary: string
}
