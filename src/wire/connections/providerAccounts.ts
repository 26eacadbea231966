/**
 * How much of an account's quota is used, in three sliding windows. Percents count from 0, times are epoch seconds,
 * durations are seconds. What has no mark belongs to the window of five hours.
 */
export interface AccountQuota {
  estimated_quota_percent?: number
  available_capacity_percent?: number
  total_tokens?: number
  time_elapsed_percent?: number
  window_start_at?: number
  window_resets_at?: number
  remaining_window_seconds?: number
  is_pace_warning?: boolean
  /** The provider itself named the time of the reset; otherwise it is an estimate. */
  is_authoritative_reset?: boolean
  request_count?: number
  /** While the account is locked: how much of its capacity has come back. */
  recharge_percent?: number
  live_reset_seconds?: number
  status_badge?: string
  mood_summary?: string

  daily_quota_percent?: number
  daily_available_capacity_percent?: number
  daily_total_tokens?: number
  daily_time_elapsed_percent?: number
  daily_window_start_at?: number
  daily_window_resets_at?: number
  daily_remaining_seconds?: number
  daily_is_pace_warning?: boolean
  daily_is_authoritative_reset?: boolean
  is_daily_exhausted?: boolean

  weekly_quota_percent?: number
  weekly_available_capacity_percent?: number
  weekly_total_tokens?: number
  weekly_time_elapsed_percent?: number
  weekly_window_start_at?: number
  weekly_window_resets_at?: number
  weekly_remaining_seconds?: number
  weekly_is_pace_warning?: boolean
  weekly_is_authoritative_reset?: boolean
  is_weekly_exhausted?: boolean
}

/** An account at an AI provider under which the agents can run. */
export interface ProviderAccount {
  id: string
  email?: string
  name?: string
  label?: string
  picture_url?: string
  is_active?: boolean
  /** Its quota has run out: it cannot be chosen until it has recovered. */
  is_cooling?: boolean
  cooldown_remaining_seconds?: number
  live_reset_seconds?: number
  quota?: AccountQuota
}

export interface ProviderAccounts {
  accounts?: ProviderAccount[]
  active_account?: ProviderAccount | null
}

/** What becomes of a running task when the account changes: it ends first, goes on under the new one, or is stopped. */
export type SwitchDirective = 'graceful' | 'resume' | 'stop'
