import { asWritten, gap } from './markdown.ts'
import { mostLetters, tooLarge } from './tooLarge.ts'

/** An amount, a share, a day or a time. A code or the number of a phone begins with 0. */
const figure = /^[(+-]{0,2}[\p{Sc}%]?\s?(?!0[\d\s])\d[\d.,:/\s]*(?:[\p{Sc}%]|\p{Lu}{2,3})?\)?$/u

/** For each column, by how many its figures are more than its words. */
function figuresIn(rows: string[][]): number[] {
  const figures: number[] = []
  for (const row of rows)
    for (const [column, cell] of row.entries())
      if (cell) figures[column] = (figures[column] ?? 0) + (figure.test(cell) ? 1 : -1)
  return figures
}

/** A table as Markdown; nothing where it says nothing. Columns of figures stand at the right, below their heading. */
export function asTable(all: string[][], figures = figuresIn(all)): string {
  const rows = all.filter((row) => row.length)
  if (!rows.some((row) => row.some(Boolean))) return ''
  const width = rows.reduce((widest, row) => Math.max(widest, row.length), 0)
  // One cell far out makes every row as wide.
  if (width * rows.length > mostLetters) throw tooLarge()
  const cellAt = (cells: string[], at: number) => asWritten((cells[at] ?? '').replace(/[\r\n\t]+/g, gap))
  const line = (cells: string[]) => `| ${Array.from({ length: width }, (_, at) => cellAt(cells, at)).join(' | ')} |`
  const [head = [], ...body] = rows
  const sides = Array.from({ length: width }, (_, at) => (figures[at]! >= 0 ? '---:' : '---'))
  return [line(head), `| ${sides.join(' | ')} |`, ...body.map(line)].join('\n')
}

const signs = [';', '\t', ',', '|']
const quoted = /"[^"]*(?:""[^"]*)*"/g

/**
 * What stands between the cells: the sign that most rows have. A comma between digits may belong to a number, and one
 * before a space to words, as in "Yılmaz, Ahmet".
 */
function separatorOf(text: string): string {
  const unquoted = text.replace(quoted, '')
  const rows = unquoted.replace(/(?<=\d),(?=\d)|, /g, '').split(/[\r\n]+/)
  const counts = signs.map((sign) => rows.filter((row) => row.includes(sign)).length)
  const most = Math.max(...counts)
  if (most) return signs[counts.indexOf(most)]!
  // Below the heading of a single column, each of them belongs to a number or to words.
  return /^.*,/.test(unquoted) ? ',' : ';'
}

/** The cells of a text whose rows are lines. A cell in quotes may hold anything. */
export function rowsOf(file: string, usual?: string): string[][] {
  const [opening = '', named] = /^\uFEFF?(?:sep=([;,|\t])\r?\n)?/i.exec(file) ?? []
  const text = file.slice(opening.length).trimEnd()
  const separator = named ?? usual ?? separatorOf(text)
  const plain = `[^${separator}\\r\\n]*`
  const cell = new RegExp(`(?: *"([^"]*(?:""[^"]*)*)" *|(${plain}))([${separator}]|\\r?\\n|\\r|$)`, 'gy')
  const rows: string[][] = [[]]
  for (const [, inQuotes, bare = '', end] of text.matchAll(cell)) {
    rows.at(-1)!.push(inQuotes?.replaceAll('""', '"') ?? bare)
    if (!end) break
    if (end !== separator) rows.push([])
  }
  return rows
}
