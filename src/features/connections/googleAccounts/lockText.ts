import { formatRemaining } from '@/text/spans'
import type { ProviderAccount } from '@/wire/connections/providerAccounts'

const HOUR = 3600
const DAY = 24 * HOUR

/** For how long an account cannot be used, in seconds; 0 when it can. */
function lockSecondsOf(account?: ProviderAccount | null): number {
  const { is_cooling, cooldown_remaining_seconds, live_reset_seconds, quota } = account ?? {}
  const seconds =
    (is_cooling && cooldown_remaining_seconds) ||
    quota?.live_reset_seconds ||
    live_reset_seconds ||
    (quota?.is_weekly_exhausted && quota.weekly_remaining_seconds) ||
    0
  return Math.max(0, seconds)
}

/** "1 gün 1 saat"; empty for an account that is not locked. */
export function getAccountLockLongText(account?: ProviderAccount | null): string {
  const seconds = lockSecondsOf(account)
  return seconds ? formatRemaining(Math.max(1, Math.floor(seconds))) : ''
}

/** "1g 1s", "1s 30dk": the same for a badge. */
export function getAccountLockRemainingText(account?: ProviderAccount | null): string {
  const seconds = lockSecondsOf(account)
  const days = Math.floor(seconds / DAY)
  const hours = Math.floor((seconds % DAY) / HOUR)
  const minutes = Math.floor((seconds % HOUR) / 60)
  if (days && hours) return `${days}g ${hours}s`
  if (!days && hours) return minutes ? `${hours}s ${minutes}dk` : `${hours} sa`
  return getAccountLockLongText(account)
}
