import { expect, it } from 'vitest'
import type { Conversation } from '@/wire/conversations'
import { nextPartNumber, partNumberIn, titleOfSeries } from './partNumbers'

it.each([
  ['Ödeme #2 (Güncel)', 2],
  ['Terminal 4', 4],
  ['part7', 7],
  ['2026 planı', null],
])('reads the part number of "%s"', (title, number) => expect(partNumberIn(title)).toBe(number))

it.each([
  ['Terminal #2 (Güncel)', 'Terminal'],
  ['Terminal #3 (eski)', 'Terminal'],
  ['Terminal', 'Terminal'],
  ['', ''],
])('finds the series of "%s"', (title, series) => expect(titleOfSeries(title)).toBe(series))

it.each<[string, Conversation, Omit<Conversation, 'id'>[], number, number]>([
  ['the listed parts', { id: 'o', title: 'Ödeme #2 (Güncel)' }, [{ title: 'Ödeme #3' }, { title: 'Ödeme' }], 1, 4],
  ['what the server announced', { id: 'o', title: 'Ödeme' }, [{ title: 'Fatura #9' }], 3, 3],
  ['a part that hangs on the open one', { id: 'o', title: 'Ödeme' }, [{ parent_conv_id: 'o', part_number: 5 }], 1, 6],
  ['all terminals as one topic', { id: 'o', title: 'terminal' }, [{ title: 'Terminal 6' }], 1, 7],
])('counts on from %s', (_, open, listed, announced, next) => {
  const list = listed.map((one, index) => ({ ...one, id: `c${index}` }))
  expect(nextPartNumber(open, [open, ...list], announced)).toBe(next)
})

it('counts the open conversation itself once it is closed', () => {
  const open = { id: 'o', title: 'Ödeme', part_number: 4 }
  expect(nextPartNumber(open, [open], 1)).toBe(1)
  expect(nextPartNumber({ ...open, is_closed: true }, [open], 1)).toBe(5)
})
