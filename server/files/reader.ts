import { readFileSync, statSync } from 'node:fs'
import { Refusal } from '../api.ts'
import { listArchive } from './archives.ts'
import type { StoredFile } from './store.ts'
import { viewOf } from './view.ts'

const unreadable = 'Bu dosya okunamıyor: hasarlı ya da şifreli olabilir. İndirip başka bir uygulamada deneyebilirsiniz.'

/** What a reader can do with the file at a place on the disk. */
const works = {
  view(place: string, file: StoredFile, entry?: string) {
    // It may have been written anew since it was taken in.
    const { size, mtimeMs } = statSync(place)
    return viewOf({ ...file, size, mtime: mtimeMs / 1000 }, () => readFileSync(place), entry)
  },
  archive: (place: string) => listArchive(readFileSync(place)),
  pdfPage: async (place: string, number: number) => (await import('./pdf.ts')).drawPdfPage(readFileSync(place), number),
}

export type Works = typeof works

export interface Answer {
  value?: unknown
  refusal?: [status: number, detail: string]
}

async function answer({ work, facts }: { work: keyof Works; facts: unknown[] }): Promise<Answer> {
  try {
    return { value: await (works[work] as (...facts: unknown[]) => unknown)(...facts) }
  } catch (error) {
    return { refusal: error instanceof Refusal ? [error.statusCode, error.message] : [422, unreadable] }
  }
}

process.on('message', async (question: Parameters<typeof answer>[0]) => process.send!(await answer(question)))
