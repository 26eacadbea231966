import { asWritten } from '../markdown.ts'
import { asTable } from '../table.ts'
import { createCells } from './cells.ts'
import { openDocument } from './parts.ts'
import { type SeenCell, seenRows } from './sheet.ts'
import { all, type Element } from './xml.ts'

/** A workbook as one Markdown table a sheet. */
export function workbookAsMarkdown(bytes: Uint8Array): string {
  const { main: book, partOf, partWith } = openDocument(bytes, 'sharedStrings', 'styles', 'worksheet')
  const readingOf = createCells(book, partOf('styles'), partOf('sharedStrings'))

  function tableOf(sheet: Element): string {
    const textOfCell = readingOf(sheet)
    /** For each column, by how many its figures are more than its words. */
    const figures: number[] = []

    function textsOf(cells: SeenCell[]): string[] {
      const texts: string[] = []
      for (const { place, cell } of cells) {
        const text = textOfCell(cell)
        if (!text) continue
        texts[place] = text
        figures[place] = (figures[place] ?? 0) + ((cell.attributes['@_t'] ?? 'n') === 'n' ? 1 : -1)
      }
      return texts
    }

    return asTable(seenRows(sheet).map(textsOf), figures) || '_Boş sayfa._'
  }

  return all(book, 'sheet')
    .filter(({ attributes }) => !/hidden/i.test(attributes['@_state'] ?? ''))
    .map(
      (sheet) =>
        `## ${asWritten(sheet.attributes['@_name'] ?? '')}\n\n${tableOf(partWith(sheet.attributes['@_r:id']))}`,
    )
    .join('\n\n')
}
