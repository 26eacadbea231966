import { struck } from '../markdown.ts'
import { writingOf } from './numbers.ts'
import { remembered } from './remembered.ts'
import { inFont } from './symbols.ts'
import { textOf } from './words.ts'
import { all, at, type Element, isOn, isYes, valueAt } from './xml.ts'

const errors = new Map([
  ['#DIV/0!', '#SAYI/0!'],
  ['#N/A', '#YOK'],
  ['#NAME?', '#AD?'],
  ['#NULL!', '#BOŞ!'],
  ['#NUM!', '#SAYI!'],
  ['#REF!', '#BAŞV!'],
  ['#VALUE!', '#DEĞER!'],
])

const inLists = (styles: Element, list: string, tag: string) => all(styles, list).flatMap((found) => all(found, tag))

/** Of each style its format, by its code or, where every workbook has it, by its number; and whether it strikes out. */
function looksIn(styles: Element) {
  const named = all(styles, 'numFmt').map(({ attributes }) => [attributes['@_numFmtId'], attributes['@_formatCode']])
  const codes = Object.fromEntries(named) as Record<string, string>
  const fonts = inLists(styles, 'fonts', 'font')
  return inLists(styles, 'cellXfs', 'xf').map(({ attributes: { '@_numFmtId': id = '0', '@_fontId': font } }) => ({
    format: codes[id] ?? Number(id),
    font: valueAt(fonts[Number(font)], 'name'),
    isStruck: isOn(at(fonts[Number(font)], 'strike')),
  }))
}

/** What the cells of a workbook say, as Excel writes it. */
export function createCells(styles: Element, sharedStrings: Element, isFromMac: boolean) {
  // Lines of Windows end so there.
  const shared = all(sharedStrings, 'si').map((item) => textOf(item).replaceAll('_x000D_', ''))
  const looks = looksIn(styles)
  const writingIn = remembered((format: string | number) => writingOf(format, isFromMac))

  function written(cell: Element, format: string | number): string {
    const { '@_t': type = 'n' } = cell.attributes
    const [content] = all(cell, type === 'inlineStr' ? 'is' : 'v')
    const value = content ? textOf(content) : ''
    if (type === 'b') return isYes(value) ? 'DOĞRU' : 'YANLIŞ'
    if (type === 'e') return errors.get(value) ?? value
    const { writeNumber, writeText } = writingIn(format)
    if (type === 'n') return value && writeNumber(value)
    return writeText(type === 's' ? (shared[Number(value)] ?? '') : value)
  }

  return function textOfCell(cell: Element): string {
    const { format = 0, font, isStruck } = looks[Number(cell.attributes['@_s'] ?? 0)] ?? {}
    const words = written(cell, format)
    // Ticks are single signs; longer texts may have fonts of their own.
    const text = words.length === 1 ? inFont(font, words) : words
    return isStruck ? struck(text) : text
  }
}
