import { randomUUID } from 'node:crypto'
import type { UploadedFile } from '../../src/wire/attachments.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'

export interface SharedBatch {
  shared_text?: string
  files?: UploadedFile[]
}

interface KeptBatch extends SharedBatch {
  id: string
  at: number
  /** Those of earlier servers have none. */
  size?: number
}

const waiting = 'waiting'
const waitsForMs = 60 * 60_000
const largestInAll = 2 * 1024 ** 3
/** Also an empty one takes up room, so that there are never too many. */
const smallest = 1024 ** 2

/**
 * What the phone's share sheet has left here, until the page comes for it. Anybody can leave something, so what nobody
 * comes for neither stays nor fills the disk.
 */
export function createShares({ files, records }: Pick<Company, 'files' | 'records'>) {
  const batches = records.shelf<KeptBatch>('shared_batches')
  /** The bytes that wait here or are on their way. */
  let held = batches.list(waiting).reduce((sum, { size = 0 }) => sum + size, 0)

  function forget(batch: KeptBatch) {
    batches.remove(batch.id)
    held -= batch.size ?? 0
    for (const { path } of batch.files ?? []) {
      const file = files.find(path)
      if (file) void files.discard(file)
    }
  }

  function forgetOld() {
    for (const batch of batches.list(waiting)) if (Date.now() - batch.at > waitsForMs) forget(batch)
  }

  /** What was left first makes room. */
  function hold(bytes: number) {
    held += bytes
    if (held > largestInAll) for (const batch of batches.list(waiting)) if (held > largestInAll) forget(batch)
    if (held > largestInAll) throw new Refusal(413, 'Paylaşılan içerik çok büyük.')
  }

  /** Keeps what the work takes in; it tells how much comes, as it comes. */
  async function receive(takeIn: (count: (bytes: number) => void) => Promise<SharedBatch>): Promise<string> {
    let size = 0
    const count = (bytes: number) => {
      size += bytes
      hold(bytes)
    }
    try {
      count(smallest)
      const id = randomUUID()
      batches.put(id, { ...(await takeIn(count)), id, at: Date.now(), size }, waiting)
      return id
    } catch (error) {
      held -= size
      throw error
    }
  }

  /** From then on it belongs to whoever came for it. */
  function fetch(id: string): SharedBatch | undefined {
    const batch = batches.get(id)
    if (!batch) return
    held -= batch.size ?? 0
    batches.put(id, { ...batch, size: 0 })
    return { shared_text: batch.shared_text, files: batch.files }
  }

  return { receive, fetch, forgetOld }
}

export type Shares = ReturnType<typeof createShares>
