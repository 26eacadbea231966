const clock = new Intl.DateTimeFormat('tr-TR', { hour: '2-digit', minute: '2-digit' })
const shortDate = new Intl.DateTimeFormat('tr-TR', { day: 'numeric', month: 'short' })

const dayOf = (date: Date) => date.toDateString()

/** "Bugün 14:05", "Dün 09:30", "3 Ara 18:00" for a time in epoch seconds. */
export function formatConvTime(seconds: number | null | undefined): string {
  const date = new Date((seconds || Number.NaN) * 1000)
  if (Number.isNaN(date.getTime())) return ''
  const yesterday = new Date()
  yesterday.setDate(yesterday.getDate() - 1)
  if (dayOf(date) === dayOf(new Date())) return `Bugün ${clock.format(date)}`
  return `${dayOf(date) === dayOf(yesterday) ? 'Dün' : shortDate.format(date)} ${clock.format(date)}`
}
