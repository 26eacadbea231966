import { asWritten, gap, inLines } from '../markdown.ts'
import { asTable } from '../table.ts'
import { bullet, createNumbering } from './numbering.ts'
import { takeNotes } from './notes.ts'
import { openDocument } from './parts.ts'
import { createStyles } from './styles.ts'
import { textOf } from './words.ts'
import { all, at, type Element, isOn, valueAt } from './xml.ts'

/** Word's own bound: no table has more. */
const mostColumns = 63

const emptyCells = (count: string | number = 0) =>
  Array.from({ length: Math.min(Number(count) || 0, mostColumns) }, () => '')

/** A Word document as Markdown. */
export function documentAsMarkdown(bytes: Uint8Array): string {
  const { main, partOf } = openDocument(bytes, 'styles', 'numbering', 'footnotes', 'endnotes')
  const styles = createStyles(partOf('styles'))
  styles.mark(main)
  const markOf = createNumbering(partOf('numbering'), styles)
  const notesOf = (kind: 'footnote' | 'endnote') => takeNotes(main, kind, styles.mark(partOf(`${kind}s`)))
  const notes = [...notesOf('footnote'), ...notesOf('endnote')]
  /** Of the last bullet. The next one stands at most one step deeper. */
  let depth = -1

  /** A bullet alone says nothing, but the number of a row may be all that stands in its cell. */
  function contentOf(paragraph: Element) {
    const text = textOf(paragraph).trim()
    const mark = text || !isTakenOut(paragraph) ? markOf(paragraph) : null
    const isBullet = mark?.sign === bullet
    const whole = text || !(isBullet || isHidden(paragraph)) ? [mark?.sign, text].filter(Boolean).join(' ') : ''
    return { text, whole, bulletLevel: isBullet && text ? mark.level : -1 }
  }

  function paragraphAsMarkdown(paragraph: Element): string {
    const { text, whole, bulletLevel } = contentOf(paragraph)
    depth = Math.min(bulletLevel, depth + 1)
    if (depth >= 0) return `${'  '.repeat(depth)}- ${inLines(text)}`
    const heading = whole && styles.headingLevelOf(paragraph)
    return heading ? `${'#'.repeat(heading)} ${asWritten(whole.replaceAll('\n', ' '))}` : inLines(whole)
  }

  /** One that was merged out of several takes their columns. */
  function cellsOf(row: Element): string[] {
    const cells = all(row, 'w:tc').flatMap((cell) => {
      const text = all(cell, 'w:p').map((paragraph) => contentOf(paragraph).whole)
      return [text.filter(Boolean).join(gap), ...emptyCells(Number(valueAt(cell, 'w:tcPr', 'w:gridSpan')) - 1)]
    })
    return [...emptyCells(valueAt(row, 'w:trPr', 'w:gridBefore')), ...cells]
  }

  function tableAsMarkdown(table: Element): string {
    depth = -1
    return asTable(
      all(table, 'w:tr')
        .filter((row) => !at(row, 'w:trPr', 'w:del'))
        .map(cellsOf),
    )
  }

  const blocks = all(main, 'w:p', 'w:tbl').map((block) =>
    block.tag === 'w:tbl' ? tableAsMarkdown(block) : paragraphAsMarkdown(block),
  )
  return [...blocks, ...notes].filter(Boolean).join('\n\n')
}

/** Its end, too, is only waiting for somebody to agree. */
const isTakenOut = (paragraph: Element) => ['w:del', 'w:moveFrom'].some((tag) => at(paragraph, 'w:pPr', 'w:rPr', tag))

const isHidden = (paragraph: Element) => isOn(at(paragraph, 'w:pPr', 'w:rPr', 'w:vanish'))
