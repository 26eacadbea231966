import { struck } from '../markdown.ts'
import { daysToMac, writingOf } from './numbers.ts'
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

/** Some programs write a day as people do. To Excel it is a number, whose first one lies so many days before 1970. */
const dayOf = (date: string) => Date.parse(/T[\d:.]+$/.test(date) ? `${date}Z` : date) / 86_400_000 + 25_569

/** Cells that share a formula with the first of them don't name it. */
function formulaOf(cell: Element): string {
  const formula = at(cell, 'f')
  return formula ? `=${formula.children.map(({ text }) => text).join('') || '…'}` : ''
}

/** An empty text is no result to some programs, and they store none. Mostly its formula names it: IF(A1="","",A1*2). */
const maySayNothing = (formula: string) => /""|^=…$/.test(formula)

/** Of each style its font, whether it strikes out, and its format: by its code or, if every workbook has it, its number. */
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
export function createCells(book: Element, styles: Element, sharedStrings: Element) {
  const isSet = (tag: string, name: string) => all(book, tag).some(({ attributes }) => isYes(attributes[`@_${name}`]))
  const isFromMac = isSet('workbookPr', 'date1904')
  /** What stands for a result until Excel reckons. A program that reckons by itself says by which rules. */
  const placeholders = ['']
  if (isSet('calcPr', 'fullCalcOnLoad') || !all(book, 'calcPr').length) placeholders.push('0', '0.0')
  // Lines of Windows end so there.
  const shared = all(sharedStrings, 'si').map((item) => textOf(item).replace(/_x000D_/gi, ''))
  const looks = looksIn(styles)
  const writingIn = remembered((format: string | number) => writingOf(format, isFromMac))

  function written(cell: Element, format: string | number, isReckoned: boolean): string {
    const { '@_t': type = 'n' } = cell.attributes
    const [content] = all(cell, type === 'inlineStr' ? 'is' : 'v')
    const value = content ? textOf(content) : ''
    const formula = formulaOf(cell)
    const isOpen = !content || (type === 'n' && (!value || (!isReckoned && placeholders.includes(value))))
    // Programs that can't reckon leave that to Excel, whatever they take the result for.
    if (formula && isOpen) return isReckoned && maySayNothing(formula) ? '' : formula
    if (type === 'b') return isYes(value) ? 'DOĞRU' : 'YANLIŞ'
    if (type === 'e') return errors.get(value) ?? value
    const { writeNumber, writeText } = writingIn(format)
    if (type === 'd') {
      const day = dayOf(value) - (isFromMac ? daysToMac : 0)
      return day ? writeNumber(String(day)) : value
    }
    if (type === 'n') return value && writeNumber(value)
    return writeText(type === 's' ? (shared[Number(value)] ?? '') : value)
  }

  return function readingOf(sheet: Element) {
    // Where a program has reckoned by itself, there are other results, too: that one is a text, if only an empty one.
    const isResult = ({ attributes }: Element, value: Element) =>
      attributes['@_t'] === 'str' || !placeholders.includes(textOf(value))
    const isReckoned = all(sheet, 'c').some((cell) => at(cell, 'f') && all(cell, 'v').some((v) => isResult(cell, v)))

    return function textOfCell(cell: Element): string {
      const { format = 0, font, isStruck } = looks[Number(cell.attributes['@_s'] ?? 0)] ?? {}
      const words = written(cell, format, isReckoned)
      // Ticks are single signs; longer texts may have fonts of their own.
      const text = words.length === 1 ? inFont(font, words) : words
      return isStruck ? struck(text) : text
    }
  }
}
