/** It may hold such signs, and is a link as it stands. */
const address = /https?:\/\/[^\s\\*`[\]|<>]+/
const sign = /[\\*`[|<]|~(?=~)|&(?=#?\w+;)|(?<![\p{L}\d])_|_(?![\p{L}\d])/u
const addressOrSign = new RegExp(`(${address.source})|${sign.source}`, 'gu')

/** Words as they stand there: "10*20*30" is a size, and "3. madde" begins no list. */
export const asWritten = (text: string) =>
  text
    .replace(addressOrSign, (found, whole?: string) => whole ?? `\\${found}`)
    .replace(/^(?=[>=]|:-|(?:#{1,6}|[+-]+)(?:\s|$))|(?<=^\d{1,9})(?=[.)](?:\s|$))|(?<=\s)(?=#+$)/gm, '\\')

/** The same in its own lines, as an address has them. */
export const inLines = (text: string) =>
  text
    .split('\n')
    .map((line) => asWritten(line.trim()))
    .filter(Boolean)
    .join('  \n')
