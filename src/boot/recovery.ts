import { inTime } from './inTime'
import { renderEmergencyRecoveryOverlay } from './overlay'
import { isAppActuallyRendered } from './rendered'
import { callShell } from './shell'

const BETWEEN_HEALS_MS = 15_000
const ANSWER_WITHIN_MS = 10_000

/** What the server says to a crash report. */
interface Verdict {
  healed?: unknown
  reload?: unknown
}

let recoveryTriggered = false

/** Tells the server of a failed start, once per page load, and lets it heal the page by a reload. */
export function reportAndHealBootFailure(reason: string, stack: string) {
  if (recoveryTriggered || isAppActuallyRendered()) return
  recoveryTriggered = true
  void healOrCover(reason, stack)
}

async function healOrCover(reason: string, stack: string) {
  try {
    const verdict = await inTime(
      postCrashReport(reason, stack, 99).then((reply) => reply.json()),
      ANSWER_WITHIN_MS,
    )
    if (isAppActuallyRendered()) return
    const now = Date.now()
    const lastHeal = Number(sessionStorage.getItem('tovin_last_auto_heal_ts')) || 0
    if (mayReload(verdict, window.__TOVIN_RELOAD_LOOP_DETECTED__ === true, lastHeal, now)) {
      // Where this cannot be kept, a reload could repeat for ever: the failure leads to the overlay.
      sessionStorage.setItem('tovin_last_auto_heal_ts', String(now))
      reload(now)
      return
    }
  } catch {
    // No usable answer: the owner decides what to do.
  }
  renderEmergencyRecoveryOverlay()
}

export const mayReload = (verdict: Verdict, isLooping: boolean, lastHeal: number, now: number) =>
  verdict.healed === true && verdict.reload === true && !isLooping && now - lastHeal > BETWEEN_HEALS_MS

function reload(now: number) {
  if (!callShell('TovinUpdater', 'reloadLiveWeb', 'Boot')) location.replace(`${location.pathname}?_recover=${now}`)
}

export async function postCrashReport(reason: string, stack: string, versionWithoutMeta: number): Promise<Response> {
  return fetch('/api/recovery/client-crash', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({
      reason: reason || 'boot_timeout_or_black_screen',
      stack: stack || '',
      version_code: versionCode(versionWithoutMeta),
      url: location.href,
      user_agent: navigator.userAgent,
    }),
  })
}

function versionCode(otherwise: number): number | null {
  const meta = document.querySelector<HTMLMetaElement>('meta[name="tovin-version-code"]')
  if (!meta) return otherwise
  const code = parseInt(meta.content, 10)
  return isNaN(code) ? null : code
}
