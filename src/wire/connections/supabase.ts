export interface SupabaseProject {
  id: string
  name: string
  /** "ACTIVE_HEALTHY", or anything else that is not well. */
  status?: string
  region?: string
  dashboard_url?: string
}

export interface SupabaseStatus {
  account?: { connected?: boolean; primary_status?: string; api_error?: string }
  projects?: SupabaseProject[]
  keepalive?: { cron_installed?: boolean; schedule?: string; last_log?: string }
  credentials?: { token_masked?: string }
}
