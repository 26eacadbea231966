import { readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import type { Company } from '../company.ts'

interface ReleaseNotes {
  version_code: number
  version_name: string
  title: string
  details?: string[]
}

export interface Release {
  version_code: number
  version_name: string
  min_native_version_code: number
  /** When the pages were built, in epoch seconds. */
  html_mtime: number
  changelog: ReleaseNotes[]
  release_notes: string
}

/** What the build wrote about the pages that are served now. It changes when they are built anew. */
export function createRelease({ settings }: Pick<Company, 'settings'>) {
  const file = join(settings.pages, 'version.json')
  let readAt = 0
  let release: Release | null = null

  function current(): Release | null {
    const changedAt = statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0
    if (changedAt === readAt) return release
    try {
      release = changedAt ? (JSON.parse(readFileSync(file, 'utf8')) as Release) : null
      readAt = changedAt
    } catch {
      // A build is writing it at this moment: the next question finds it whole.
    }
    return release
  }

  return { current }
}

export type ReleaseDesk = ReturnType<typeof createRelease>
