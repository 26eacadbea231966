import { localStore, tabStore, type TextStore } from '@/platform/storage'
import type { VersionManifest } from './contract'

/** What the device remembers of earlier updates. All are 0 when there is nothing to remember; times in milliseconds. */
export interface UpdateMarks {
  postponedUntil: number
  postponedCode: number
  postponedBuild: number
  dismissedCode: number
  lastReloadAt: number
  attemptedCode: number
  attemptedBuild: number
  /** The boot guardian allows no reload before this time. */
  noReloadsUntil: number
}

const ATTEMPTED = ['tovin_attempted_update_code', 'tovin_attempted_update_mtime']
const stores = [tabStore, localStore]

const number = (store: TextStore, key: string) => parseInt(store.read(key) ?? '', 10) || 0
const inEither = (key: string) => Math.max(...stores.map((store) => number(store, key)))

export const readMarks = (): UpdateMarks => ({
  postponedUntil: number(localStore, 'tovin_update_postponed_until'),
  postponedCode: number(localStore, 'tovin_postponed_version_code'),
  postponedBuild: number(localStore, 'tovin_postponed_mtime'),
  dismissedCode: number(localStore, 'tovin_dismissed_version_code'),
  lastReloadAt: number(localStore, 'tovin_last_ota_reload_ts'),
  attemptedCode: inEither('tovin_attempted_update_code'),
  attemptedBuild: inEither('tovin_attempted_update_mtime'),
  noReloadsUntil: number(tabStore, 'tovin_ota_circuit_breaker_until'),
})

export function forgetAttempt() {
  for (const store of stores) store.remove(...ATTEMPTED)
}

/** Answers whether the device really remembers it: if not, the next start would reload for the same release again. */
export function rememberReload({ version_code, html_mtime }: VersionManifest, now: number): boolean {
  localStore.write('tovin_last_ota_reload_ts', String(now))
  for (const store of stores) {
    if (html_mtime) store.write('tovin_attempted_update_mtime', String(html_mtime))
    if (version_code) store.write('tovin_attempted_update_code', String(version_code))
  }
  const { attemptedCode, attemptedBuild } = readMarks()
  return attemptedCode === (version_code || 0) || attemptedBuild === (html_mtime || 0)
}

export function postpone({ version_code, html_mtime }: VersionManifest, until: number) {
  if (version_code) localStore.write('tovin_postponed_version_code', String(version_code))
  if (html_mtime) localStore.write('tovin_postponed_mtime', String(html_mtime))
  localStore.write('tovin_update_postponed_until', String(until))
}

export const dismiss = (code: number) => localStore.write('tovin_dismissed_version_code', String(code))

/** Nobody tells the page whether a package from the browser was really installed. */
export const markInstalled = (code: number) => localStore.write('tovin_installed_version_code', String(code))
export const installedCode = () => number(localStore, 'tovin_installed_version_code')

export const forgetRefusals = () =>
  localStore.remove(
    'tovin_update_postponed_until',
    'tovin_postponed_version_code',
    'tovin_postponed_mtime',
    'tovin_dismissed_version_code',
  )
