import { unzipSync } from 'fflate'

export interface ArchiveEntry {
  name: string
  size: number
}

/** What a ZIP archive holds, without unpacking it. Null when it is none. */
export function listArchive(bytes: Uint8Array): ArchiveEntry[] | null {
  const entries: ArchiveEntry[] = []
  try {
    unzipSync(bytes, {
      filter({ name, originalSize }) {
        if (!name.endsWith('/')) entries.push({ name, size: originalSize })
        return false
      },
    })
    return entries
  } catch {
    return null
  }
}

const largestEntry = 32 * 1024 * 1024

/** The entries whose names are wanted. One that would grow too large is left out. */
export const unpack = (bytes: Uint8Array, isWanted: (name: string) => boolean) =>
  unzipSync(bytes, { filter: ({ name, originalSize }) => isWanted(name) && originalSize <= largestEntry })
