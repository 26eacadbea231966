/** It may hold such signs, and is a link as it stands. */
const address = /https?:\/\/[^\s\\*`[\]|<>]+/
const sign = /[\\*`[|<]|~(?=~)|&(?=#?\w+;)|(?<![\p{L}\d])_|_(?![\p{L}\d])/u
const addressOrSign = new RegExp(`(${address.source})|${sign.source}`, 'gu')

/** Between columns and lines that have to share a line here: 12 pieces for 500 are no 12 500. */
export const gap = '\u2003'

/** Words that were struck out stand between two signs that no text has. */
export const struck = (text: string) => text.replace(/\S(?:.*\S)?/s, '\uFDD0$&\uFDD1')
export const withStrokes = (text: string) => text.replaceAll('\uFDD1\uFDD0', '').replace(/[\uFDD0\uFDD1]/g, '~~')

/** Words as they stand there: "10*20*30" is a size, and "3. madde" begins no list. */
export const asWritten = (text: string) =>
  withStrokes(
    text
      .replace(addressOrSign, (found, whole?: string) => whole ?? `\\${found}`)
      .replace(/^(?=[>=]|:-|(?:#{1,6}|[+-]+)(?:\s|$))|(?<=^\d{1,9})(?=[.)](?:\s|$))|(?<=\s)(?=#+$)/gm, '\\'),
  )

/** The same in its own lines, as an address has them. */
export const inLines = (text: string) =>
  text
    .split('\n')
    .map((line) => asWritten(line.trim()))
    .filter(Boolean)
    .join('  \n')
