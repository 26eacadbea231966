const daySeconds = 86_400

/** The days and hours of a place. Times are epoch seconds. */
export function createCalendar(timeZone: string) {
  const isoDay = new Intl.DateTimeFormat('en-CA', { timeZone, dateStyle: 'short' })
  const hour = new Intl.DateTimeFormat('en', { timeZone, hour: 'numeric', hourCycle: 'h23' })
  return {
    /** A day as a number, so that days can be counted. */
    dayOf: (seconds: number) => Date.parse(isoDay.format(seconds * 1000)) / 1000 / daySeconds,
    /** The hour of the day, 0 to 23. */
    hourOf: (seconds: number) => Number(hour.format(seconds * 1000)),
  }
}
export type Calendar = ReturnType<typeof createCalendar>

/** The company keeps the days of Athens, wherever this server runs. */
const timeZone = 'Europe/Athens'
const companyCalendar = createCalendar(timeZone)
export const { dayOf } = companyCalendar

/** The clock that a device shows. One that has not told where it is goes by the company's. */
export function calendarOf(device: { timezone: string }): Calendar {
  try {
    return createCalendar(device.timezone)
  } catch {
    return companyCalendar
  }
}

const shortDay = new Intl.DateTimeFormat('tr', { timeZone: 'UTC', day: 'numeric', month: 'short' })
const wholeDay = new Intl.DateTimeFormat('tr', { timeZone: 'UTC', day: '2-digit', month: '2-digit', year: 'numeric' })
const dayName = new Intl.DateTimeFormat('tr', { timeZone: 'UTC', weekday: 'long' })
const moment = new Intl.DateTimeFormat('tr', { timeZone, dateStyle: 'short', timeStyle: 'short' })

export const dateOf = (day: number) => new Date(day * daySeconds * 1000)

/** "Pazartesi" */
export const dayNameOf = (day: number) => dayName.format(dateOf(day))
/** "7 Ara" */
export const shortDayText = (day: number) => shortDay.format(dateOf(day))
/** "07.12.2026" */
export const dayText = (day: number) => wholeDay.format(dateOf(day))
/** "07.12.2026 08:00" */
export const momentText = (seconds: number) => moment.format(seconds * 1000)
