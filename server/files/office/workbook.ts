import { unpack } from '../archives.ts'
import { asWritten } from '../markdown.ts'
import { asTable } from '../table.ts'
import { writingOf } from './numbers.ts'
import { all, type Element, read } from './xml.ts'

const isYes = (value = '') => /^(1|true)$/.test(value)
const isHidden = ({ attributes }: Element) => isYes(attributes['@_hidden'])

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
  const isWanted = /^xl\/(_rels\/workbook\.xml\.rels|(workbook|sharedStrings|styles|worksheets\/[^/]+)\.xml)$/
  const parts = unpack(bytes, (name) => isWanted.test(name))
  // Lines of Windows end so there.
  const shared = all(read(parts['xl/sharedStrings.xml']), 'si').map(({ text }) => text.replaceAll('_x000D_', ''))
  const links = all(read(parts['xl/_rels/workbook.xml.rels']), 'Relationship').map(({ attributes }) => attributes)
  const book = read(parts['xl/workbook.xml'])
  const isFromMac = all(book, 'workbookPr').some(({ attributes }) => isYes(attributes['@_date1904']))
  const formats = formatsIn(read(parts['xl/styles.xml']))
  const writingIn = remembered((format: string | number) => writingOf(format, isFromMac))

  function valueOf(cell: Element): string {
    const { '@_t': type = 'n', '@_s': style = '0' } = cell.attributes
    const value = all(cell, type === 'inlineStr' ? 'is' : 'v')[0]?.text ?? ''
    if (type === 's') return shared[Number(value)] ?? ''
    if (type === 'b') return isYes(value) ? 'DOĞRU' : 'YANLIŞ'
    return type === 'n' && value ? writingIn(formats[Number(style)] ?? 0)(value) : value
  }

  /** Where the book names a sheet says nothing about the name of its file. */
  function tableOf(sheet: Element): string {
    const target = links.find((link) => link['@_Id'] === sheet.attributes['@_r:id'])?.['@_Target'] ?? ''
    const content = read(parts[target.startsWith('/') ? target.slice(1) : `xl/${target}`])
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
    return asTable(rows.map(cellsOf), figures)
  }

  return all(book, 'sheet')
    .filter(({ attributes }) => !/hidden/i.test(attributes['@_state'] ?? ''))
    .map((sheet) => `## ${asWritten(sheet.attributes['@_name'] ?? '')}\n\n${tableOf(sheet)}`)
    .join('\n\n')
}
