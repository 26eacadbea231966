import { asWritten } from '../markdown.ts'
import { asTable } from '../table.ts'
import { createCells } from './cells.ts'
import { openDocument } from './parts.ts'
import { remembered } from './remembered.ts'
import { all, type Element, isYes } from './xml.ts'

const isHidden = ({ attributes }: Element) => isYes(attributes['@_hidden'])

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

/** A workbook as one Markdown table a sheet. */
export function workbookAsMarkdown(bytes: Uint8Array): string {
  const { main: book, partOf, partWith } = openDocument(bytes, 'sharedStrings', 'styles', 'worksheet')
  const textOfCell = createCells(book, partOf('styles'), partOf('sharedStrings'))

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
        const value = place >= 0 && textOfCell(cell)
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
