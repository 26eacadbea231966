import type { PageRelease } from '@/platform/release'
import type { VersionManifest } from './contract'
import type { UpdateMarks } from './marks'

const BETWEEN_RELOADS_MS = 15_000
const MIN_NATIVE_CODE = 244

/** All that decides whether the pages or the Android package are renewed. */
export interface Question {
  manifest: VersionManifest
  /** The running pages. */
  page: PageRelease
  /** The Android package around them; 0 outside the shell. */
  nativeCode: number
  marks: UpdateMarks
  /** The page was caught in a reload loop. */
  isLooping: boolean
  /** Asked by the page itself rather than by an event or the owner. */
  isSilent: boolean
  now: number
}

export interface Decision {
  update: 'none' | 'ota' | 'native'
  isPostponed: boolean
  /** The last reload has done its work: a later one may name the same release again. */
  forgetsAttempt: boolean
}

export function decideUpdate(question: Question): Decision {
  const { manifest, page } = question
  if (needsPackage(question))
    return { update: 'native', isPostponed: isPostponed(question, 'native'), forgetsAttempt: false }
  const { isCurrent, isNewCode, isNewBuild } = compare(question)
  if (isCurrent) return { update: 'none', isPostponed: false, forgetsAttempt: true }
  if ((isNewCode || isNewBuild) && mayReload(question) && !wasTried(question, isNewCode))
    return { update: 'ota', isPostponed: isPostponed(question, 'ota'), forgetsAttempt: false }
  const isServerBehind = !isNewCode && (manifest.html_mtime || Infinity) <= page.builtAt
  return { update: 'none', isPostponed: false, forgetsAttempt: isServerBehind }
}

const mayReload = ({ marks, isLooping, now }: Question) =>
  !isLooping && marks.noReloadsUntil <= now && now - marks.lastReloadAt >= BETWEEN_RELOADS_MS

/** The pages are reloaded once for each release, however that turned out: a cache may go on serving the old ones. */
const wasTried = ({ manifest, marks }: Question, isNewCode: boolean) =>
  isNewCode ? marks.attemptedCode >= (manifest.version_code || 0) : marks.attemptedBuild >= (manifest.html_mtime || 0)

function needsPackage({ manifest, nativeCode, marks, isSilent }: Question): boolean {
  const newest = manifest.version_code || 0
  if (nativeCode <= 0 || nativeCode >= newest) return false
  const isTooOld = nativeCode < (manifest.min_native_version_code || MIN_NATIVE_CODE)
  return isTooOld || !isSilent || marks.dismissedCode !== newest
}

function compare({ manifest, page }: Question) {
  const code = manifest.version_code || 0
  const name = (manifest.version_name ?? '').trim()
  const isSameName = !name || !page.versionName || name === page.versionName
  const isCurrent = page.versionCode > 0 && page.versionCode >= code && isSameName
  return {
    isCurrent,
    isNewCode: page.versionCode > 0 && code > page.versionCode,
    isNewBuild: !isCurrent && page.builtAt > 0 && (manifest.html_mtime || 0) > page.builtAt,
  }
}

/** Only what was put off stays quiet; anything newer is offered at once. */
function isPostponed({ manifest, marks, now }: Question, update: 'ota' | 'native'): boolean {
  if (marks.postponedUntil <= now) return false
  const isSameCode = marks.postponedCode > 0 && marks.postponedCode === manifest.version_code
  const isSameBuild = marks.postponedBuild > 0 && marks.postponedBuild === manifest.html_mtime
  return isSameCode || (update === 'ota' && isSameBuild)
}
