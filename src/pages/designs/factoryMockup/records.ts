/*
 * Describes the data of the factory mockup as plain types with no behaviour. A department owns its
 * agents, setup steps, routines and documents by nesting, while approvals, messages and threads
 * stand apart and refer to projects, departments or agents by id.
 */
import type { DepartmentDocument } from '@/text/agents/departmentDocuments'

export interface MockupProject {
  id: string
  name: string
  icon: string
  description: string
  envStatus: string
}

export interface MockupTask {
  id: string
  title: string
  desc: string
  /** Whole percent. */
  progress: number
}

/**
 * Setup steps share the shape of agent tasks, so a field added to MockupTask is demanded of both.
 */
export type MockupSetupStep = MockupTask

export interface MockupAgent {
  id: string
  name: string
  avatar: string
  roleTitle: string
  roleDesc: string
  status: string
  tasks: MockupTask[]
}

export interface MockupRoutine {
  id: string
  title: string
  desc: string
  schedule: string
  lastRun: string
  targetConfig: string
  active: boolean
}

/**
 * Required makes the optional fields of DepartmentDocument mandatory, so a document must be built
 * with all of them.
 */
export type MockupDocument = Required<DepartmentDocument>

export interface MockupDepartment {
  id: string
  icon: string
  name: string
  naturalDesc: string
  uptime: string
  healthLatency: string
  serviceHealth: string
  specialistAgents: MockupAgent[]
  setupSteps: MockupSetupStep[]
  routines: MockupRoutine[]
  documents: MockupDocument[]
  liveOutputTitle: string
  liveOutputSummary: string
  metrics: { label: string; value: string }[]
}

/**
 * Names are stored beside the ids, so a later rename does not reach an approval that already
 * exists.
 */
export interface MockupApproval {
  id: string
  projectId: string
  deptId: string
  deptName: string
  agentId: string
  agentName: string
  taskTitle: string
  title: string
  text: string
  status: 'pending' | 'approved' | 'rejected'
  time: string
}

export interface MockupCommsMessage {
  id: string
  projectId: string
  type: 'internal' | 'external'
  from: string
  to: string
  time: string
  text: string
  requiresApproval: boolean
  status: 'sent' | 'pending' | 'approved' | 'rejected'
}

export interface MockupThread {
  id: string
  title: string
  agentId: string
  agentName: string
  taskTitle: string
  lastUpdated: string
  /** Oldest first. */
  messages: MockupThreadMessage[]
}

export interface MockupThreadMessage {
  role: 'user' | 'assistant'
  content: string
}
