/** The company keeps the days of Athens, wherever this server runs. */
const timeZone = 'Europe/Athens'

const daySeconds = 86_400
const isoDay = new Intl.DateTimeFormat('en-CA', { timeZone, dateStyle: 'short' })
const shortDay = new Intl.DateTimeFormat('tr', { timeZone: 'UTC', day: 'numeric', month: 'short' })
const wholeDay = new Intl.DateTimeFormat('tr', { timeZone: 'UTC', day: '2-digit', month: '2-digit', year: 'numeric' })
const dayName = new Intl.DateTimeFormat('tr', { timeZone: 'UTC', weekday: 'long' })
const hour = new Intl.DateTimeFormat('en', { timeZone, hour: 'numeric', hourCycle: 'h23' })
const moment = new Intl.DateTimeFormat('tr', { timeZone, dateStyle: 'short', timeStyle: 'short' })

/** A day as a number, so that days can be counted. Times are epoch seconds. */
export const dayOf = (seconds: number) => Date.parse(isoDay.format(seconds * 1000)) / 1000 / daySeconds
export const dateOf = (day: number) => new Date(day * daySeconds * 1000)

/** The hour of the day, 0 to 23. */
export const hourOf = (seconds: number) => Number(hour.format(seconds * 1000))

/** "Pazartesi" */
export const dayNameOf = (day: number) => dayName.format(dateOf(day))
/** "7 Ara" */
export const shortDayText = (day: number) => shortDay.format(dateOf(day))
/** "07.12.2026" */
export const dayText = (day: number) => wholeDay.format(dateOf(day))
/** "07.12.2026 08:00" */
export const momentText = (seconds: number) => moment.format(seconds * 1000)
