import { beforeAll } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { fetchAhead } from '@/platform/later'
import { fakeNetwork } from './fakeNetwork'

/** As after the first seconds of a page: nothing has to be fetched any more. */
export const allCode = () => fetchAhead(async () => {})

// Reading the files takes its time on a busy machine, which is not the first test's.
beforeAll(() => {
  createWorkspace(fakeNetwork({}).network)
  return allCode()
}, 60_000)
