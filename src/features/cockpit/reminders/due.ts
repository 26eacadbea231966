import type { Tone } from '@/ui/tones'

const dayMs = 86_400_000
const calendarDay = new Intl.DateTimeFormat('en-GB', { day: '2-digit', month: '2-digit', year: 'numeric' })

/** A plain day is that day wherever one is; any other text is a point in time. Null where it reads as neither. */
function dateOf(text: string): Date | null {
  const date = new Date(/^\d{4}-\d{2}-\d{2}$/.test(text) ? `${text}T00:00` : text)
  return Number.isNaN(date.getTime()) ? null : date
}

/** "05/03/2026" */
export function formatReminderDate(isoStr: string | null | undefined): string {
  if (!isoStr) return '-'
  const date = dateOf(isoStr)
  return date ? calendarDay.format(date) : isoStr
}

/** What is left until then, in whole days of the calendar. */
export function getReminderCountdown(
  isoStr: string | null | undefined,
  now: Date | number,
): { text: string; tone: Tone } {
  const date = dateOf(isoStr ?? '')
  if (!date) return { text: '', tone: 'grey' }
  const daysLeft = Math.round((new Date(date).setHours(0, 0, 0, 0) - new Date(now).setHours(0, 0, 0, 0)) / dayMs)
  if (daysLeft < 0) return { text: `${-daysLeft} gün gecikti`, tone: 'rose' }
  if (!daysLeft) return { text: 'Bugün son gün', tone: 'orange' }
  return { text: `${daysLeft} gün kaldı`, tone: daysLeft > 5 ? 'green' : 'amber' }
}
