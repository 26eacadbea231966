/** What the server tells of the parallel agent on its command line; most of it may stand beside `config`, too. */
export interface AbacusFacts {
  is_connected?: boolean
  is_configured?: boolean
  auth_name?: string
  auth_email?: string
  auth_org?: string
  auth_method?: string
  credits_used?: number
  conversation_count?: number
  last_turn_credits?: number
  quota_status?: string
  is_quota_exhausted?: boolean
  quota_exhausted_reason?: string
  status_message?: string
}

export interface AbacusReply extends AbacusFacts {
  logged_in?: boolean
  config?: AbacusFacts & { cli_path?: string; version?: string; plan_name?: string }
}

export interface AbacusLoginStart {
  verification_url?: string
  login_url?: string
  user_code?: string
  auth_info?: { user_code?: string; email?: string }
}

/** The spare agent on the server's command line and the key that it works with. */
export interface DeepSeekCliStatus {
  configured?: boolean
  is_connected?: boolean
  has_api_key?: boolean
  is_installed?: boolean
  version?: string
  cli_path?: string
  api_key_masked?: string
}
