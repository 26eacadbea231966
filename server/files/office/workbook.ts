import { asWritten } from '../markdown.ts'
import { asTable } from '../table.ts'
import { writingOf } from './numbers.ts'
import { openDocument } from './parts.ts'
import { textOf } from './words.ts'
import { all, type Element } from './xml.ts'

const isYes = (value = '') => /^(1|true)$/.test(value)
const isHidden = ({ attributes }: Element) => isYes(attributes['@_hidden'])

const errors: Record<string, string> = {
  '#DIV/0!': '#SAYI/0!',
  '#N/A': '#YOK',
  '#NAME?': '#AD?',
  '#NULL!': '#BOŞ!',
  '#NUM!': '#SAYI!',
  '#REF!': '#BAŞV!',
  '#VALUE!': '#DEĞER!',
}

/** Many cells ask the same. */
function remembered<Question, Answer>(answerTo: (question: Question) => Answer) {
  const answers = new Map<Question, Answer>()
  return (question: Question): Answer => {
    if (!answers.has(question)) answers.set(question, answerTo(question))
    return answers.get(question)!
  }
}

/** "C" of "C7" is the third column. */
const columnOf = (place: string) =>
  [...place.replace(/\d/g, '')].reduce((column, letter) => column * 26 + letter.charCodeAt(0) - 64, 0) - 1

/** Where a column stands among those that are seen; -1 where it is hidden. */
function placesIn(hidden: Element[]) {
  const ranges = hidden.map(({ attributes }) => [Number(attributes['@_min']) - 1, Number(attributes['@_max'])] as const)
  return remembered((column: number) =>
    ranges.some(([first, end]) => first <= column && column < end)
      ? -1
      : ranges.reduce((place, [first, end]) => (end <= column ? place - (end - first) : place), column),
  )
}

/** The format of each style: by its code, or by its number where every workbook has it. */
function formatsIn(styles: Element): (string | number)[] {
  const named = all(styles, 'numFmt').map(({ attributes }) => [attributes['@_numFmtId'], attributes['@_formatCode']])
  const codes = Object.fromEntries(named) as Record<string, string>
  return all(styles, 'cellXfs')
    .flatMap((list) => all(list, 'xf'))
    .map(({ attributes: { '@_numFmtId': id = '0' } }) => codes[id] ?? Number(id))
}

/** A workbook as one Markdown table a sheet. */
export function workbookAsMarkdown(bytes: Uint8Array): string {
  const { main: book, partOf, partWith } = openDocument(bytes, 'sharedStrings', 'styles', 'worksheet')
  // Lines of Windows end so there.
  const shared = all(partOf('sharedStrings'), 'si').map((item) => textOf(item).replaceAll('_x000D_', ''))
  const isFromMac = all(book, 'workbookPr').some(({ attributes }) => isYes(attributes['@_date1904']))
  const formats = formatsIn(partOf('styles'))
  const writingIn = remembered((format: string | number) => writingOf(format, isFromMac))

  function valueOf(cell: Element): string {
    const { '@_t': type = 'n', '@_s': style = '0' } = cell.attributes
    const [content] = all(cell, type === 'inlineStr' ? 'is' : 'v')
    const value = content ? textOf(content) : ''
    if (type === 'b') return isYes(value) ? 'DOĞRU' : 'YANLIŞ'
    if (type === 'e') return errors[value] ?? value
    const { writeNumber, writeText } = writingIn(formats[Number(style)] ?? 0)
    if (type === 'n') return value && writeNumber(value)
    return writeText(type === 's' ? (shared[Number(value)] ?? '') : value)
  }

  function tableOf(sheet: Element): string {
    const content = partWith(sheet.attributes['@_r:id'])
    const placeOf = placesIn(all(content, 'col').filter(isHidden))
    /** For each column, by how many its figures are more than its words. */
    const figures: number[] = []

    /** Cells without content are left out, so each says itself where it stands. */
    function cellsOf(row: Element): string[] {
      const cells: string[] = []
      let column = 0
      for (const cell of all(row, 'c')) {
        const { '@_r': name, '@_t': type = 'n' } = cell.attributes
        if (name) column = columnOf(name)
        const place = placeOf(column)
        const value = place >= 0 && valueOf(cell)
        if (value) {
          cells[place] = value
          figures[place] = (figures[place] ?? 0) + (type === 'n' ? 1 : -1)
        }
        column++
      }
      return cells
    }

    const rows = all(content, 'row').filter((row) => !isHidden(row))
    return asTable(rows.map(cellsOf), figures) || '_Boş sayfa._'
  }

  return all(book, 'sheet')
    .filter(({ attributes }) => !/hidden/i.test(attributes['@_state'] ?? ''))
    .map((sheet) => `## ${asWritten(sheet.attributes['@_name'] ?? '')}\n\n${tableOf(sheet)}`)
    .join('\n\n')
}
