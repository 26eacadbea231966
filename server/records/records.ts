import Database from 'libsql'
import { chmodSync, closeSync, mkdirSync, openSync } from 'node:fs'
import { join } from 'node:path'

/** Records of one kind, each under its key, in the order in which they first came. */
export interface Shelf<Entry> {
  get(key: string): Entry | undefined
  /** Replaces an entry in its place. Entries of one group can be listed together. */
  put(key: string, entry: Entry, group?: string): void
  remove(key: string): void
  list(group?: string): Entry[]
}

export interface Records {
  shelf<Entry>(name: string): Shelf<Entry>
  /** Either all that the work writes is kept, or nothing of it. */
  together<Result>(work: () => Result): Result
  /** For what can wait, or is no more than a note: a full disk silences nobody. False when it was not written. */
  ifPossible(work: () => void): boolean
  /** False when another server works with the same folder. */
  claim(): boolean
  clear(): void
  close(): void
}

export function openRecords(folder: string): Records {
  mkdirSync(folder, { recursive: true, mode: 0o700 })
  const file = join(folder, 'tovin.db')
  closeSync(openSync(file, 'a'))
  // Others on the machine have no business in it; what is written beside it takes over its rights.
  chmodSync(file, 0o600)
  const database = new Database(file, { timeout: 5000 })
  database.pragma('journal_mode = WAL')
  database.pragma('synchronous = FULL')
  const names = new Set<string>()
  let claimed: Database.Database | undefined
  let isTogether = false

  function shelf<Entry>(name: string): Shelf<Entry> {
    names.add(name)
    database.exec(`CREATE TABLE IF NOT EXISTS ${name} (
      place INTEGER PRIMARY KEY AUTOINCREMENT, key TEXT UNIQUE NOT NULL, family TEXT, record TEXT NOT NULL);
      CREATE INDEX IF NOT EXISTS ${name}_family ON ${name} (family)`)
    const one = database.prepare(`SELECT record FROM ${name} WHERE key = ?`)
    const all = database.prepare(`SELECT record FROM ${name} ORDER BY place`)
    const some = database.prepare(`SELECT record FROM ${name} WHERE family = ? ORDER BY place`)
    const write = database.prepare(`INSERT INTO ${name} (key, family, record) VALUES (?, ?, ?)
      ON CONFLICT (key) DO UPDATE SET family = excluded.family, record = excluded.record`)
    const erase = database.prepare(`DELETE FROM ${name} WHERE key = ?`)
    const read = (row: unknown) => JSON.parse((row as { record: string }).record) as Entry
    return {
      get(key) {
        const row = one.get(key)
        return row ? read(row) : undefined
      },
      put: (key, entry, group) => void write.run(key, group ?? null, JSON.stringify(entry)),
      remove: (key) => void erase.run(key),
      list: (group) => (group === undefined ? all.all() : some.all(group)).map(read),
    }
  }

  function together<Result>(work: () => Result): Result {
    if (isTogether) return work()
    isTogether = true
    try {
      database.exec('BEGIN')
      const result = work()
      database.exec('COMMIT')
      return result
    } catch (error) {
      // A full disk has ended it by itself: to end it once more would hide why.
      if (database.inTransaction) database.exec('ROLLBACK')
      throw error
    } finally {
      isTogether = false
    }
  }

  function ifPossible(work: () => void) {
    try {
      work()
      return true
    } catch (error) {
      console.error('This could not be written down:', error)
      return false
    }
  }

  function claim() {
    claimed = new Database(join(folder, 'in-use.db'), { timeout: 0 })
    try {
      claimed.exec('BEGIN EXCLUSIVE')
      return true
    } catch {
      return false
    }
  }

  return {
    shelf,
    together,
    ifPossible,
    claim,
    clear: () => together(() => names.forEach((name) => database.exec(`DELETE FROM ${name}`))),
    close() {
      database.close()
      claimed?.close()
    },
  }
}
