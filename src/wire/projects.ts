export interface Subproject {
  id: string
  name: string
  code?: string
  icon?: string
  path?: string
  description?: string
}

/** A project scopes most screens. Times are epoch seconds. */
export interface Project extends Subproject {
  subprojects?: Subproject[]
  unread_count?: number
  active_conversation_id?: string | null
  last_prompt_at?: number
  created_at?: number
  github_repo?: string
  envStatus?: string
}
