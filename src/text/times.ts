import { today } from '@/platform/today'

const clock = new Intl.DateTimeFormat('tr-TR', { hour: '2-digit', minute: '2-digit' })
const shortDate = new Intl.DateTimeFormat('tr-TR', { day: 'numeric', month: 'short' })

const dayOf = (date: Date) => date.toDateString()
const isToday = (date: Date) => dayOf(date) === dayOf(new Date(today()))
const isValid = (date: Date) => !Number.isNaN(date.getTime())

/** "Bugün 14:05", "Dün 09:30", "3 Ara 18:00" for a time in epoch seconds. */
export function formatConvTime(seconds: number | null | undefined): string {
  const date = new Date((seconds || Number.NaN) * 1000)
  if (!isValid(date)) return ''
  const yesterday = new Date(today())
  yesterday.setDate(yesterday.getDate() - 1)
  if (isToday(date)) return `Bugün ${clock.format(date)}`
  return `${dayOf(date) === dayOf(yesterday) ? 'Dün' : shortDate.format(date)} ${clock.format(date)}`
}

/** "14:05" today, "3 Ara 18:00" on any other day, for epoch seconds or the text of a date. */
export function formatPromptTime(time: number | string | null | undefined): string {
  const date = new Date(typeof time === 'number' ? (time || Number.NaN) * 1000 : time || Number.NaN)
  if (!isValid(date)) return ''
  return isToday(date) ? clock.format(date) : `${shortDate.format(date)} ${clock.format(date)}`
}
