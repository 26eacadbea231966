import type { ChangelogEntry, VersionManifest } from './contract'

const listOf = (manifest: VersionManifest | null) => (Array.isArray(manifest?.changelog) ? manifest.changelog : [])

/** What is new since the installed release. The server's notes may be incomplete, or one text. */
export function newsSince(installedCode: number, manifest: VersionManifest | null): ChangelogEntry[] {
  if (!manifest) return []
  const target = manifest.version_code || 0
  const entries = listOf(manifest)
  const newer = entries.filter(
    ({ version_code }) => version_code > installedCode && (!target || version_code <= target),
  )
  if (newer.length) return newer
  const newest = entries.find(({ version_code }) => version_code === target)
  if (newest) return [newest]
  const notes = (manifest.release_notes ?? '').trim()
  if (!notes) return []
  const name = (manifest.version_name ?? '').trim() || String(target)
  return [{ version_code: target, version_name: name, title: '', details: [notes], notes }]
}

export function notesOf({ details, changes, notes }: ChangelogEntry): string[] {
  for (const list of [details, changes, notes]) if (Array.isArray(list)) return list
  return typeof notes === 'string' && notes ? [notes] : []
}

/** A light answer may name fewer releases than we have heard of. */
export function keepLongerChangelog(answer: VersionManifest, known: VersionManifest | null): VersionManifest {
  const isSameRelease = answer.lite && known?.version_code === answer.version_code
  return isSameRelease && listOf(known).length > listOf(answer).length
    ? { ...answer, changelog: listOf(known) }
    : answer
}
