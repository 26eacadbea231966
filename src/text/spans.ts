const shortDateAndTime = new Intl.DateTimeFormat('tr-TR', {
  day: 'numeric',
  month: 'short',
  hour: '2-digit',
  minute: '2-digit',
})

const MINUTE = 60
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** "5 dk önce", "2 sa önce", then the date, for a time in epoch milliseconds. */
export function formatNotificationTime(time: number | null | undefined): string {
  const date = new Date(time || Number.NaN)
  if (Number.isNaN(date.getTime())) return ''
  const age = Math.floor((Date.now() - date.getTime()) / 1000)
  if (age < MINUTE) return 'Az önce'
  if (age < HOUR) return `${Math.floor(age / MINUTE)} dk önce`
  return age < DAY ? `${Math.floor(age / HOUR)} sa önce` : shortDateAndTime.format(date)
}

/** "1 gün 3 saat", "2 saat 5 dk", "4 dk": what is left, in seconds. */
export function formatRemaining(time: number | string | null | undefined): string {
  const seconds = Math.round(Number(time)) || 0
  if (seconds <= 0) return '0 dk'
  const days = Math.floor(seconds / DAY)
  const hours = Math.floor((seconds % DAY) / HOUR)
  const minutes = Math.floor((seconds % HOUR) / MINUTE)
  if (days) return hours ? `${days} gün ${hours} saat` : `${days} gün`
  if (hours) return minutes ? `${hours} saat ${minutes} dk` : `${hours} saat`
  return `${Math.max(1, minutes)} dk`
}
