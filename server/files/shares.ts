import { randomUUID } from 'node:crypto'
import type { UploadedFile } from '../../src/wire/attachments.ts'
import type { Company } from '../company.ts'

export interface SharedBatch {
  shared_text?: string
  files?: UploadedFile[]
}

/** What the phone's share sheet has left here, until the page comes for it. */
export function createShares({ records }: Pick<Company, 'records'>) {
  const batches = records.shelf<SharedBatch>('shared_batches')
  return {
    keep(batch: SharedBatch): string {
      const id = randomUUID()
      batches.put(id, batch)
      return id
    },
    find: (id: string) => batches.get(id),
  }
}

export type Shares = ReturnType<typeof createShares>
