const clock = new Intl.DateTimeFormat('tr-TR', { hour: '2-digit', minute: '2-digit' })
const clockWithSeconds = new Intl.DateTimeFormat('tr-TR', { timeStyle: 'medium' })
const day = new Intl.DateTimeFormat('tr-TR', { day: '2-digit', month: '2-digit', year: 'numeric' })

/** "16:04", now. */
export const timeOfDay = () => clock.format(new Date())
/** "16:04:09", now. */
export const timeWithSeconds = () => clockWithSeconds.format(new Date())
/** "05.11.2026", today. */
export const calendarDay = () => day.format(new Date())
