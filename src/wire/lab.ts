/** What the repository lab knows. Any list may be missing. */
export interface DuviVozCatalog {
  groups: DuviVozGroup[]
  projects: DuviVozProject[]
  /** The factory's stations. */
  departments: DuviVozStation[]
  external_factory_layers: DuviVozExternalLayer[]
  handoffs: FactoryHandoff[]
  phases: unknown[]
  repos: DuviVozItem[]
  reels: DuviVozReel[]
  /** Counters that the server keeps for itself. */
  stats: Record<string, unknown>
}

export type ItemStatus = 'inbox' | 'approved' | 'planned' | 'deferred' | 'rejected' | (string & {})

/** A find: a repository, a skill, a technique or an architecture, judged for use in the factory. */
export interface DuviVozItem {
  id: string
  /** Owner and repository with a slash between them, or a title; a detail may follow after an em dash. */
  name: string
  type?: string
  /** Everything else is a repository. */
  item_type?: 'skill' | 'technique' | 'architecture' | (string & {})
  status?: ItemStatus
  /** It is installed in the factory. */
  applied?: boolean
  phase?: string
  group_id?: string
  /** The code of its station; without one it belongs to research. */
  department_code?: string
  /** The name of the station's sub-role that looks after it. */
  agent_role?: string
  user_note?: string
  ai_proposal?: string
  use_case?: string
  compatibility?: string
  source?: string
  repo_url?: string
  /** Names of projects; "Tüm Projeler" stands for all. */
  target_projects?: string[]
  pros?: string[]
  cons?: string[]
  stars?: number
  language?: string
  license?: string
  /** The short video it came from. */
  source_url?: string
  media_preview_url?: string
  extracted_transcript?: string
}

export interface DuviVozGroup {
  id: string
  /** Begins with its number and a point. */
  name: string
  icon?: string
  department?: string
  target_projects?: string[]
  /** Stand in where there are no `target_projects`. */
  default_projects?: string[]
  synergy_peers?: string[]
  synergy_summary?: string
}

export interface DuviVozProject {
  id: string
  name: string
  short?: string
  icon?: string
  description?: string
  path?: string
  status?: string
  /** Owner and name at the hosting service. */
  github_repo?: string
  /** By what the finds that are meant for it are known; without them, by its name. */
  match_terms?: string[]
  sub_branches?: ProjectBranch[]
}

export interface ProjectBranch {
  id: string
  name: string
  /** The code of the station that works on it. */
  dept: string
  agents: string[]
}

export interface DuviVozStation {
  station_no?: number
  code: string
  name: string
  icon?: string
  focus?: string
  handoff_rule?: string
  sub_roles?: StationRole[]
}

export interface StationRole {
  id: string
  /** May begin with its number: "3.1 …". */
  name: string
  desc?: string
}

/** Work that goes from one station of the factory to the next. */
export interface FactoryHandoff {
  id: string
  from_dept: string
  to_dept: string
  project?: string
  title?: string
  summary?: string
  status?: 'auto_transferred' | 'awaiting_user_approval' | 'approved' | 'returned_to_dev' | 'rejected' | (string & {})
  approval_gate?: string
  auto_triggered?: boolean
}

/** A short video whose words were written down. */
export interface DuviVozReel {
  code: string
  line?: number
  username?: string
  url?: string
  transcript?: string
  /** The id of a group. */
  category?: string
  has_video?: boolean
}

/** A layer that works across all stations. */
export interface DuviVozExternalLayer {
  id: string
  name: string
  icon?: string
  why_external?: string
}

export type WorkflowMode = 'hybrid' | 'guided' | 'auto_approve'

export interface IngestRequest {
  /** One link, several, or a search word. */
  url: string
  raw_text: string
  user_guidance: string
  /** "auto" leaves the choice to the server. */
  target_group_id: string
  /** "auto", or a project's name. */
  target_project: string
  target_phase: string
  workflow_mode: WorkflowMode
  /** A file as a data address. */
  image_base64: string | null
  image_filename: string
}

/** The largest file that can be taken into the lab. */
export const largestIngestFile = 20 * 1024 * 1024

export const phases = { first: 'Faz 1 (Hemen)', second: 'Faz 2', third: 'Faz 3 (Ötelendi)' } as const

/** Where a find without a station belongs. */
export const researchStation = 'RES'
