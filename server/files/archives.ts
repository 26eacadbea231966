import { unzipSync } from 'fflate'
import { tooLarge } from './tooLarge.ts'

export interface ArchiveEntry {
  name: string
  size: number
}

const mostEntries = 50_000
const largestContent = 32 * 1024 * 1024

const utf8 = new TextDecoder('utf-8', { fatal: true })
const lettersOfDos = 'ÇüéâäàåçêëèïîıÄÅÉæÆôöòûùİÖÜø£ØŞşáíóúñÑĞğ'

/** Many names don't say how they are written: Macs and phones mean UTF-8, and a Turkish Windows the letters of DOS. */
function filenameDecoder(name: Uint8Array): string {
  try {
    return utf8.decode(name)
  } catch {
    return Array.from(name, (byte) => lettersOfDos[byte - 128] ?? String.fromCharCode(byte)).join('')
  }
}

/** What a ZIP archive holds, without unpacking it. Null when it is none. */
export function listArchive(bytes: Uint8Array): ArchiveEntry[] | null {
  const entries: ArchiveEntry[] = []
  try {
    unzipSync(bytes, {
      filenameDecoder,
      filter({ name, originalSize }) {
        if (!name.endsWith('/')) entries.push({ name, size: originalSize })
        return false
      },
    })
  } catch {
    return null
  }
  if (entries.length > mostEntries) throw tooLarge()
  return entries
}

/** The entries whose names are wanted. */
export function unpack(bytes: Uint8Array, isWanted: (name: string) => boolean) {
  let size = 0
  return unzipSync(bytes, {
    filenameDecoder,
    filter({ name, originalSize }) {
      if (!isWanted(name)) return false
      size += originalSize
      if (size > largestContent) throw tooLarge()
      return true
    },
  })
}
