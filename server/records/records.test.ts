import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Database from 'libsql'
import { expect, test } from 'vitest'
import { openRecords } from './records.ts'

test('what is written together is kept whole or not at all, and says why where the disk has ended it', () => {
  const folder = mkdtempSync(join(tmpdir(), 'tovin-'))
  const records = openRecords(folder)
  const [notes, bills] = [records.shelf<string>('notes'), records.shelf<string>('bills')]
  const disk = new Database(join(folder, 'tovin.db'))
  // A full disk ends all that was begun, as this does.
  disk.exec(`CREATE TRIGGER full BEFORE INSERT ON bills BEGIN SELECT RAISE(ROLLBACK, 'the disk is full'); END`)
  const write = () =>
    records.together(() => {
      notes.put('a', 'bir')
      records.together(() => bills.put('a', 'iki'))
    })
  expect(write).toThrow('the disk is full')
  expect(notes.list()).toEqual([])
  disk.exec('DROP TRIGGER full')
  disk.close()
  write()
  expect([notes.list(), bills.list()]).toEqual([['bir'], ['iki']])
  records.close()
  rmSync(folder, { recursive: true })
})
