/** The formats that every workbook has without naming them, by their numbers. */
export const ownFormats: Record<string, string> = {
  ...Object.fromEntries([14, 15, 16, 17].map((id) => [id, 'd.m.y'])),
  ...Object.fromEntries([18, 20].map((id) => [id, 'h:m'])),
  ...Object.fromEntries([19, 21, 45, 47].map((id) => [id, 'h:m:s'])),
  22: 'd.m.y h:m',
  46: '[h]:m:s',
}

/** Excel counts days from here; a workbook that was begun on an old Mac, from 1904. */
const firstDay = Date.UTC(1899, 11, 30)
const firstDayOnMac = Date.UTC(1904, 0, 1)
/** The number of 31.12.9999. */
const lastDay = 2_958_465

/** Quoted words, colours and languages hold letters, too. "[h]" counts on behind a day's last hour. */
const notItsOwn = /"[^"]*"|[\\_*].|\[(?!h+\])[^[\]]*\]/gi

/** Days and times are kept as numbers, and only the format of their cell tells. Answers null for any other number. */
export function asDate(value: string, format: string, isFromMac: boolean): string | null {
  const letters = format.replace(notItsOwn, '').toLowerCase()
  const days = Number(value)
  if (!value || !/[dmyhs]/.test(letters) || !(days >= 0 && days <= lastDay)) return null
  const seconds = Math.round(days * 86_400)
  const moment = new Date((isFromMac ? firstDayOnMac : firstDay) + seconds * 1000).toISOString()
  const date = moment.slice(0, 10).split('-').toReversed().join('.')
  if (!/[hs]/.test(letters)) return date
  const hours = letters.includes('[h') ? String(Math.floor(seconds / 3600)).padStart(2, '0') : moment.slice(11, 13)
  const time = hours + moment.slice(13, letters.includes('s') ? 19 : 16)
  return /[dy]/.test(letters) ? `${date} ${time}` : time
}
