const MINUTE = 60
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** No turn takes longer: what is above it is no duration. */
export const LONGEST_TURN_SEC = 3 * DAY

const isNumber = (value: unknown): value is number => typeof value === 'number' && !Number.isNaN(value)

/** "45sn", "2dk 5sn", "1sa 2dk 5sn". A live clock shows whole seconds, and its seconds also where they are 0. */
export function formatDuration(value: number | null | undefined, isLive = false): string {
  if (!isNumber(value)) return ''
  const seconds = secondsOf(value)
  if (seconds < MINUTE) {
    return isLive || Number.isInteger(seconds) ? `${Math.round(seconds)}sn` : `${seconds.toFixed(1)}sn`
  }
  const whole = Math.round(seconds)
  const minutes = Math.floor((whole % HOUR) / MINUTE)
  if (whole >= HOUR) return `${Math.floor(whole / HOUR)}sa ${minutes}dk ${whole % MINUTE}sn`
  return whole % MINUTE || isLive ? `${minutes}dk ${whole % MINUTE}sn` : `${minutes}dk`
}

/** Some turns were stored with the time at which they began in place of how long they took. */
function secondsOf(value: number): number {
  let seconds = Math.max(0, value)
  if (seconds > 100_000_000) {
    const startedAt = seconds > 10_000_000_000 ? seconds / 1000 : seconds
    const elapsed = Math.floor(Date.now() / 1000 - startedAt)
    seconds = elapsed > 0 && elapsed < 7 * DAY ? elapsed : 0
  }
  return seconds > LONGEST_TURN_SEC ? 0 : seconds
}
