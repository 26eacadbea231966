import type { PersonaName } from '../seed/avatars'

export interface AgentPersona {
  id: string
  name: string
  avatar: string
  level: string
  title: string
  dept: string
  status: 'active'
  /** What it is working on, and how far it is, in percent. */
  activeTask: string
  progress: number
  skills: string[]
  tools: string[]
  /** What it does for a venture that has no mission of its own for it. */
  projectMission: string
  systemPromptSample: string
  /** The latest first. */
  recentLogs: AgentLogEntry[]
  relatedTasks?: AgentRelatedTask[]
}

export interface AgentLogEntry {
  time: string
  text: string
}

export type RelatedTaskStatus = 'Tamamlandı (✓)' | 'Aktif Nöbet' | 'Canlı Takip' | 'Hazır'

export interface AgentRelatedTask {
  code: string
  name: string
  status: RelatedTaskStatus
  /** Classes of its badge. */
  statusClass: string
  desc: string
}

export interface PersonaSeed {
  id: string
  name: PersonaName
  level?: string
  title: string
  dept: string
  activeTask: string
  progress: number
  /** The profile's where none are named. */
  skills?: string[]
  projectMission: string
  /** The title where none is written. */
  systemPromptSample?: string
  recentLogs: [time: string, text: string][]
  relatedTasks: [code: string, name: string, status: RelatedTaskStatus, desc: string][]
}
