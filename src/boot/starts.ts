const HISTORY_MS = 60_000
const FAST_LOOP = { starts: 4, withinMs: 15_000 }
const PERSISTENT_LOOP = { starts: 6, withinMs: 60_000 }
const NO_UPDATES_MS = 600_000

/** Any of these in the address says that the owner, or a repair, asked for this start. */
const REFRESH_MARKS = ['_healed=', '_from_recovery=', '_recover=']

/** Storage may be switched off. The page then starts without a history. */
function attempt<T>(action: () => T): T | undefined {
  try {
    return action()
  } catch {
    return undefined
  }
}

export const isManualRefresh = () =>
  REFRESH_MARKS.some((mark) => location.search.includes(mark)) ||
  attempt(() => sessionStorage.getItem('tovin_manual_refresh')) === '1'

export function forgetStarts() {
  attempt(() => {
    sessionStorage.removeItem('tovin_manual_refresh')
    sessionStorage.removeItem('tovin_reload_timestamps')
    sessionStorage.removeItem('tovin_ota_circuit_breaker')
    sessionStorage.removeItem('tovin_ota_circuit_breaker_until')
  })
}

/** Adds this start to those of the last minute, oldest first. A mount empties the list. */
export function recordStart(now: number): number[] {
  const stored = attempt(() => JSON.parse(sessionStorage.getItem('tovin_reload_timestamps') || '[]') as unknown)
  const earlier = Array.isArray(stored) ? stored.filter((time) => now - time < HISTORY_MS) : []
  const starts = [...earlier, now]
  attempt(() => sessionStorage.setItem('tovin_reload_timestamps', JSON.stringify(starts)))
  return starts
}

/** The page was started again and again without mounting. */
export function isReloadLoop(starts: number[], now: number): boolean {
  const fourthNewest = starts[starts.length - FAST_LOOP.starts]
  if (fourthNewest !== undefined && now - fourthNewest < FAST_LOOP.withinMs) return true
  return starts.length >= PERSISTENT_LOOP.starts && now - starts[0]! < PERSISTENT_LOOP.withinMs
}

/** The update check installs nothing by itself before this time. */
export function holdBackUpdates(now: number) {
  attempt(() => {
    sessionStorage.setItem('tovin_ota_circuit_breaker', '1')
    sessionStorage.setItem('tovin_ota_circuit_breaker_until', String(now + NO_UPDATES_MS))
  })
}
