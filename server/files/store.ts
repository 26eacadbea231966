import { randomUUID } from 'node:crypto'
import { chmodSync, copyFileSync, createWriteStream, mkdirSync, statSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { basename, join, resolve } from 'node:path'
import { pipeline } from 'node:stream/promises'
import type { Company } from '../company.ts'
import { now } from '../chat/turn.ts'

/** A file as the agents know it. Its path is a name, and leads nowhere on this machine. */
export interface StoredFile {
  path: string
  filename: string
  name: string
  size: number
  mtime: number
  /** Where its bytes lie, below the folder of the store. */
  place: string
}

const uploads = '/root/tovin/uploads/'

/** Letters, digits and a few signs: what a name may hold to stand in an address as it is. */
const plainName = (name: string) =>
  basename(name)
    .normalize('NFKD')
    .replace(/ı/g, 'i')
    .replace(/[^\w.-]+/g, (signs) => (/^\p{M}+$/u.test(signs) ? '' : '-'))
    .slice(-80)

/** A browser writes a quote in the name of a file as "%22". Signs that turn letters around hide what kind of file it is. */
const shownName = (name: string) =>
  basename(name)
    .replaceAll('%22', '"')
    .replace(/[\p{Cc}\p{Bidi_Control}]/gu, '')

/** The server's own store: nothing outside it can be asked for. */
export function createFiles({ settings, records }: Pick<Company, 'settings' | 'records'>) {
  const known = records.shelf<StoredFile>('files')
  const folder = resolve(settings.data, 'files')
  mkdirSync(folder, { recursive: true })
  // Also one that is there already: others on the machine have no business in it.
  chmodSync(folder, 0o700)

  /** Takes in what a user sends. The given name is only shown; the stored one is our own. */
  async function receive(givenName: string, content: AsyncIterable<Buffer>): Promise<StoredFile> {
    const name = shownName(givenName)
    const filename = `${Math.floor(now())}_${randomUUID().slice(0, 8)}_${plainName(name)}`
    const place = join(folder, filename)
    try {
      await pipeline(content, createWriteStream(place))
      return keep({ path: uploads + filename, filename, name, place: filename })
    } catch (error) {
      await rm(place, { force: true })
      throw error
    }
  }

  /** Takes in a copy of a file of this machine, under the path that the agents know it by. */
  function adopt(source: string, path: string): StoredFile {
    const filename = basename(path)
    copyFileSync(source, join(folder, filename))
    return keep({ path, filename, name: filename, place: filename })
  }

  function keep(file: Omit<StoredFile, 'size' | 'mtime'>): StoredFile {
    const stored = { ...file, size: statSync(join(folder, file.place)).size, mtime: now() }
    known.put(stored.path, stored)
    return stored
  }

  /** Forgets a file that turned out to be unwelcome. */
  async function discard(file: StoredFile) {
    known.remove(file.path)
    await rm(join(folder, file.place), { force: true })
  }

  /** Finds a file by its path, its `file://` address or the address of an upload. */
  function find(target: string): StoredFile | undefined {
    const path = target.replace(/^file:\/\//, '').replace(/[?#].*$/, '')
    return known.get(path.replace(/^\/api\/uploads\//, uploads))
  }

  return {
    folder,
    receive,
    adopt,
    discard,
    find,
    placeOf: (file: StoredFile) => join(folder, file.place),
  }
}

export type Files = ReturnType<typeof createFiles>
