import { existsSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openRecords, type Records } from '../records/records.ts'
import { defaults } from '../settings.ts'
import { recordOf } from './received.ts'
import { createShares } from './shares.ts'
import { createFiles } from './store.ts'

let data: string
let records: Records
beforeEach(async () => {
  data = await mkdtemp(join(tmpdir(), 'tovin-shares-'))
  records = openRecords(data)
})
afterEach(async () => {
  vi.useRealTimers()
  records.close()
  await rm(data, { recursive: true })
})

it('throws away what nobody comes for, the oldest first where it is too much, and never what somebody has', async () => {
  const files = createFiles({ settings: { ...defaults, data }, records })
  const shares = createShares({ files, records })
  const leave = (bytes = 0) =>
    shares.receive(async (count) => {
      count(bytes)
      const file = await files.receive('a.txt', (async function* () {})())
      return { files: [await recordOf(file, files)] }
    })
  const isThere = (id: string) => Boolean(shares.fetch(id))
  const gigabyte = 1024 ** 3

  const fetched = await leave(gigabyte)
  const [file] = shares.fetch(fetched)!.files!
  const [oldest, newer] = [await leave(gigabyte), await leave(gigabyte / 2)]
  const newest = await leave(gigabyte)
  expect([isThere(fetched), isThere(oldest), isThere(newer), isThere(newest)]).toEqual([true, false, true, true])
  await expect(leave(3 * gigabyte)).rejects.toThrow('çok büyük')

  const late = await leave()
  vi.useFakeTimers({ now: Date.now() + 61 * 60_000, toFake: ['Date'] })
  shares.forgetOld()
  expect([isThere(fetched), isThere(late)]).toEqual([true, false])
  expect(existsSync(files.placeOf(files.find(file!.path)!))).toBe(true)
})
