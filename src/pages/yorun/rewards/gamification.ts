import type { GamificationState } from '../progress/records'

const DAY_MS = 86_400_000

const isNumber = (value: unknown) => typeof value === 'number'
const isBoolean = (value: unknown) => typeof value === 'boolean'
const isRecord = (value: unknown) => typeof value === 'object' && value !== null

type Default = [isFit: (value: unknown) => boolean, value: () => unknown]

const defaults: [keyof GamificationState, ...Default][] = [
  ['xp', isNumber, () => 0],
  ['combo', isNumber, () => 0],
  ['best_combo', isNumber, () => 0],
  ['daily_streak', isNumber, () => 1],
  ['today_correct', isNumber, () => 0],
  ['daily_goal', isNumber, () => 15],
  ['tts_listen_count', isNumber, () => 0],
  ['sound_fx', isBoolean, () => true],
  ['auto_tts_gr', isBoolean, () => false],
  ['cards_read', isRecord, () => ({})],
  ['vocab_read', isRecord, () => ({})],
  ['badges', Array.isArray, () => []],
]

/** Fills what is missing or of the wrong kind. What a newer server keeps beside it stays. */
export function fillDefaults(record: Partial<GamificationState>): GamificationState {
  for (const [member, isFit, value] of defaults)
    if (!isFit(record[member])) Object.assign(record, { [member]: value() })
  return record as GamificationState
}

/** The calendar's date where the tablet is. */
export function dateText(date: Date): string {
  const two = (value: number) => String(value).padStart(2, '0')
  return `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
}

/** Begins a new day: the streak grows when the app was used yesterday, and begins again after a gap. */
export function beginDay(record: GamificationState, today: string) {
  if (record.last_study_date === today) return
  const days = record.last_study_date ? daysBetween(record.last_study_date, today) : Infinity
  // This clock was ahead, or another tablet's is: that day has begun, and would count again with every merge.
  if (days === -1) return
  if (days === 1) record.daily_streak = (record.daily_streak || 1) + 1
  else if (days > 1) record.daily_streak = 1
  record.last_study_date = today
  record.today_correct = 0
}

/** Whole days, also over the night on which the clocks change. */
export const daysBetween = (from: string, to: string) =>
  Math.round((Date.parse(`${to}T00:00`) - Date.parse(`${from}T00:00`)) / DAY_MS)
