import { dateOf, dayOf } from '../calendar.ts'

const hour = 3600
/** When a month's statements are prepared on its first day. */
const preparedAt = 8 * hour

const monthText = new Intl.DateTimeFormat('tr', { timeZone: 'UTC', month: 'long', year: 'numeric' })
const dateText = new Intl.DateTimeFormat('tr', { timeZone: 'UTC', day: 'numeric', month: 'long' })

/** A month as its key, "2026-11". */
export const periodOf = (day: number) => dateOf(day).toISOString().slice(0, 7)

/** The first day of a month, or of one that lies some months later. */
function firstDayOf(period: string, later = 0) {
  const [year, month] = period.split('-').map(Number) as [number, number]
  return dayOf(Date.UTC(year, month - 1 + later, 1, 12) / 1000)
}

/** "Kasım 2026" */
export const labelOf = (period: string) => monthText.format(dateOf(firstDayOf(period)))

export const monthBefore = (period: string) => periodOf(firstDayOf(period, -1))

/** The month whose statements are due: the one before this. */
export const duePeriod = (now: number) => monthBefore(periodOf(dayOf(now)))

/** The next month's first day, when its statements have been prepared. */
export const nextPreparation = (now: number) => firstDayOf(periodOf(dayOf(now)), 1) * 24 * hour + preparedAt

/** When the next statements are prepared and sent. */
export function nextSchedule(now: number) {
  const running = periodOf(dayOf(now - preparedAt))
  const first = firstDayOf(running, 1)
  return {
    prep_label: `${dateText.format(dateOf(first))} 08:00`,
    days_until_prep: first - dayOf(now),
    target_period_label: labelOf(running),
    day1_send_label: `${dateText.format(dateOf(first))} 10:00`,
    day2_auto_label: `${dateText.format(dateOf(first + 1))} 10:00`,
  }
}
