/*
 * Tables of expected texts for the small formatters of a turn: durations, token counts, model
 * names and the icons of zip entries. Only the durations depend on the clock, so that table fakes
 * it.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { getZipEntryIcon } from '@/features/zipPreview/icons'
import { formatDuration } from './durations'
import { formatModelName } from './modelNames'
import { formatTokenBadgeSummary, formatTokenCount, getNetQuotaTokens, getTokenQuotaExplanation } from './tokens'

// Runs after a failed case too, so the fixed clock can't leak into the next one.
afterEach(() => void vi.useRealTimers())

// 300,000 lies above the longest turn of 259,200 seconds and becomes 0. The large values are
// starting times, in seconds and in milliseconds: 90 seconds before the faked now gives 1dk 30sn,
// while a year before is beyond seven days and gives 0.
it.each([
  [45, '45sn', '45sn'],
  [45.5, '45.5sn', '46sn'],
  [120, '2dk', '2dk 0sn'],
  [125, '2dk 5sn', '2dk 5sn'],
  [3725, '1sa 2dk 5sn', '1sa 2dk 5sn'],
  [300_000, '0sn', '0sn'],
  [-3, '0sn', '0sn'],
  [undefined, '', ''],
  [Date.UTC(2026, 0, 1) / 1000 - 90, '1dk 30sn', '1dk 30sn'],
  [Date.UTC(2026, 0, 1) - 90_000, '1dk 30sn', '1dk 30sn'],
  [Date.UTC(2025, 0, 1) / 1000, '0sn', '0sn'],
])('writes %s seconds', (seconds, finished, live) => {
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 1) })
  expect([formatDuration(seconds), formatDuration(seconds, true)]).toEqual([finished, live])
})

// 999,999 stays below the million branch and rounds up to 1000k. From ten million on there is one
// decimal, and its zero is kept.
it.each([
  [undefined, '0'],
  [950, '950'],
  [1000, '1k'],
  [1500, '1.5k'],
  [2849, '2.8k'],
  [128_400, '128.4k'],
  [999_999, '1000k'],
  [1_000_000, '1m'],
  [1_234_567, '1.23m'],
  [1_500_000, '1.5m'],
  [10_000_000, '10.0m'],
  [12_500_000, '12.5m'],
])('counts %s tokens', (count, text) => expect(formatTokenCount(count)).toBe(text))

// In the last row the cache counts as one million at most: 900,000 + 5,000 + 1,000,000 =
// 1,905,000.
it.each([
  [{ input: 128_000, output: 2800, total: 526_000 }, 'G: 128k · Ç: 2.8k · Top: 526k'],
  [{ input: 128_000, output: 0, total: 128_000 }, 'G: 128k · Top: 128k'],
  [{ output: 50 }, 'Ç: 50 · Top: 50'],
  [{ input: 0, output: 0, total: 0 }, ''],
  [
    { total: 3_500_000, context: 900_000, input: 900_000, output: 5000, cache: 2_600_000 },
    'G: 900k · Ç: 5k · Top: 1.91m',
  ],
])('sums up %o', (tokens, text) => expect(formatTokenBadgeSummary(tokens)).toBe(text))

it('knows what a turn cost', () => {
  expect([{ input: 3000 }, { input: 9000 }, { input: 9000, output: 10 }, { net: 7 }].map(getNetQuotaTokens)).toEqual([
    3000, 150, 410, 7,
  ])
  expect(getTokenQuotaExplanation(null)).toBe('Token bilgisi mevcut değil.')
  expect(getTokenQuotaExplanation({ input: 1500, output: 200, cache: 800 }).split('\n').slice(5, 9)).toEqual([
    '• Toplam: ~2.5k Token',
    '─'.repeat(40),
    '• Kotadan Harcanan Net: ~600 Token',
    '• Aktif Sohbet Hafızası: 1.5k / 1M Token (%0.1)',
  ])
})

// `auto` is compared before lower-casing, so `AUTO` matches no row and comes back unchanged.
it.each([
  ['', 'Gemini 4 Argon'],
  ['auto', 'ZIZ Smart Router'],
  ['AUTO', 'AUTO'],
  ['gemini-3.1-pro', 'Gemini 4 Argon'],
  ['gemini-2.5-pro-flash', 'Gemini 2.5 Pro'],
  ['Claude-Sonnet', 'Claude Sonnet 5.5'],
  ['başka', 'başka'],
])('names the model %s', (id, name) => expect(formatModelName(id)).toBe(name))

it.each([
  ['FOTO.JPG', '🖼️'],
  ['a.tar.gz', '📦'],
  ['a.b/c', '📄'],
  [undefined, '📄'],
])('draws %s', (name, icon) => expect(getZipEntryIcon(name)).toBe(icon))
