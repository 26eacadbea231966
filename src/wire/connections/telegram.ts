/** The owner's messenger account, through which the server hears incoming calls. */
export interface TelegramStatus {
  listener_running?: boolean
  /** Only the login code is missing. */
  credentials_ready?: boolean
  account?: { username?: string; first_name?: string }
  has_ntgcalls?: boolean
  ntgcalls_version?: string
}

/** What the server's vault holds of it. */
export interface TelegramVault {
  has_api_key?: boolean
  api_hash_masked?: string
  has_password?: boolean
}
