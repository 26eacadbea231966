import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { formatRemaining } from './spans'
import { formatConvTime, formatPromptTime } from './times'

const at = (day: number, hour = 9, minute = 5) => new Date(2026, 0, day, hour, minute).getTime() / 1000
beforeEach(() => void vi.useFakeTimers({ now: at(6, 12, 0) * 1000 }))
afterEach(() => void vi.useRealTimers())

it.each([
  [at(6), 'Bugün 09:05', '09:05'],
  [at(5), 'Dün 09:05', '5 Oca 09:05'],
  [at(1), '1 Oca 09:05', '1 Oca 09:05'],
  [0, '', ''],
  [null, '', ''],
  [Infinity, '', ''],
])('writes the time %s', (seconds, inList, onCard) => {
  expect([formatConvTime(seconds), formatPromptTime(seconds)]).toEqual([inList, onCard])
})

it('reads the time of a card from a text', () => {
  expect(formatPromptTime(new Date(at(6) * 1000).toISOString())).toBe('09:05')
  expect(formatPromptTime('dün')).toBe('')
})

it.each([
  [undefined, '0 dk'],
  [-5, '0 dk'],
  ['x', '0 dk'],
  [59, '1 dk'],
  ['3600', '1 saat'],
  [3660, '1 saat 1 dk'],
  [86_460, '1 gün'],
  [90_000, '1 gün 1 saat'],
])('says that %s seconds remain', (seconds, text) => expect(formatRemaining(seconds)).toBe(text))
