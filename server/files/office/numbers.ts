import { format, getFormatDateInfo, getFormatFromId, isDateFormat, isValidFormat } from 'numfmt'

/** Excel takes no longer one. */
const longestFormat = 255
/** Between Excel's first day and that of a workbook that was begun on an old Mac. */
export const daysToMac = 1462

/**
 * A format as a Turkish Excel reads it: "/" is what stands between day and month, the sign of a share stands before it,
 * and a currency's country changes nothing but its name. Words in quotes, and "AM/PM", are themselves.
 */
function inTurkish(code: string): string {
  const isDate = isDateFormat(code)
  return code.replace(
    /"[^"]*"|\\.|AM\/PM|A\/P|\/|\[\$([^\]-]*)-[^\]]*\]|([#0?][#0?.,]*)%/gi,
    (part, currency?: string, digits?: string) => {
      if (digits) return `%${digits}`
      if (isDate) return part === '/' ? '.' : part
      return currency === undefined ? part : currency && `[$${currency}]`
    },
  )
}

const colour = /\[[a-z]{3,}\s?\d*\]/gi
const endOfSection = /;(?=(?:[^"]*"[^"]*")*[^"]*$)/

/** Often a negative number differs by its colour alone, which is not seen here: it gets its sign. */
function withoutColours(code: string): string {
  const [positive, negative = '', ...others] = code.split(endOfSection)
  const plain = negative.replace(colour, '')
  const isToldByColour = plain !== negative && plain === positive!.replace(colour, '')
  return isToldByColour ? [positive, `-${plain}`, ...others].join(';') : code
}

/** How a format writes what stands in its cells. Those that every workbook has go by their own number. */
export function writingOf(named: string | number, isFromMac: boolean) {
  const code = typeof named === 'number' ? getFormatFromId(named, 'tr') : named
  const isShort = code && code.length <= longestFormat
  const pattern = (isShort && [inTurkish(withoutColours(code)), code].find(isValidFormat)) || 'General'
  const { year, month, day } = getFormatDateInfo(pattern)
  const shift = isFromMac && (year || month || day) ? daysToMac : 0
  const isPlain = /^(General|@)$/i.test(pattern)
  const isForText = !isPlain && /@|;.*;.*;/.test(pattern)
  // A date before the first one comes as its number.
  const write = (value: string | number) => format(pattern, value, { locale: 'tr', dateSpanLarge: false }).trim()
  return {
    // Nobody can widen a column here: a long number, as of a bar code, stays whole.
    writeNumber: (value: string) => (isPlain && /^-?\d+$/.test(value) ? value : write(Number(value) + shift)),
    writeText: (text: string) => (isForText ? write(text) : text),
  }
}
