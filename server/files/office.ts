import { XMLParser } from 'fast-xml-parser'
import { strFromU8 } from 'fflate'
import { unpack } from './archives.ts'
import { asDate, ownFormats } from './excelDates.ts'
import { asTable } from './table.ts'
import { tooLarge } from './tooLarge.ts'

/*
 * Office documents are archives of XML. Only their words are read: enough to show what they say.
 */

const parser = new XMLParser({ preserveOrder: true, ignoreAttributes: false, trimValues: false })

interface Element {
  tag: string
  attributes: Record<string, string>
  children: Element[]
  text: string
}

type Raw = Record<string, unknown> & { ':@'?: Record<string, string> }

/** Each becomes a record: a small archive may hold so many that they fill the memory. */
const mostTags = 1_000_000
const tagBegin = '<'.charCodeAt(0)

const tagsIn = (xml: Uint8Array) => xml.reduce((count, byte) => (byte === tagBegin ? count + 1 : count), 0)

function read(xml: Uint8Array | undefined): Element {
  if (xml && tagsIn(xml) > mostTags) throw tooLarge()
  const element = (raw: Raw): Element => {
    const tag = Object.keys(raw).find((key) => key !== ':@') ?? ''
    if (tag === '#text') return { tag, attributes: {}, children: [], text: String(raw['#text']) }
    const children = (raw[tag] as Raw[]).map(element)
    return { tag, attributes: raw[':@'] ?? {}, children, text: children.map(({ text }) => text).join('') }
  }
  const children = xml ? (parser.parse(strFromU8(xml)) as Raw[]).map(element) : []
  return { tag: '', attributes: {}, children, text: '' }
}

/** The outermost elements of these kinds, in the order in which they stand. */
const all = (root: Element, ...tags: string[]): Element[] =>
  root.children.flatMap((child) => (tags.includes(child.tag) ? [child] : all(child, ...tags)))

const numberIn = (name: string) => Number(/\d+/.exec(name)?.[0] ?? 0)
const inOrder = (names: string[]) => names.toSorted((a, b) => numberIn(a) - numberIn(b))

export interface Slide {
  slide_number: number
  title: string
  paragraphs: string[]
}

export function readSlides(bytes: Uint8Array): Slide[] {
  const parts = unpack(bytes, (name) => /^ppt\/slides\/slide\d+\.xml$/.test(name))
  return inOrder(Object.keys(parts)).map((name, index) => {
    const words = all(read(parts[name]), 'a:p').map(({ text }) => text.trim())
    const [title = '', ...paragraphs] = words.filter(Boolean)
    return { slide_number: index + 1, title, paragraphs }
  })
}

/** "C" of "C7" is the third column. */
const columnOf = (place: string) =>
  [...place.replace(/\d/g, '')].reduce((column, letter) => column * 26 + letter.charCodeAt(0) - 64, 0) - 1

/** How each style of a workbook writes its numbers. */
function formatsIn(styles: Element): string[] {
  const named = all(styles, 'numFmt').map(({ attributes }) => [attributes['@_numFmtId'], attributes['@_formatCode']])
  const formats: Record<string, string> = { ...ownFormats, ...Object.fromEntries(named) }
  return all(styles, 'cellXfs')
    .flatMap((list) => all(list, 'xf'))
    .map(({ attributes }) => formats[attributes['@_numFmtId'] ?? ''] ?? '')
}

/** A workbook as one Markdown table a sheet. */
export function workbookAsMarkdown(bytes: Uint8Array): string {
  const isWanted = /^xl\/(_rels\/workbook\.xml\.rels|(workbook|sharedStrings|styles|worksheets\/[^/]+)\.xml)$/
  const parts = unpack(bytes, (name) => isWanted.test(name))
  const shared = all(read(parts['xl/sharedStrings.xml']), 'si').map(({ text }) => text)
  const links = all(read(parts['xl/_rels/workbook.xml.rels']), 'Relationship').map(({ attributes }) => attributes)
  const book = read(parts['xl/workbook.xml'])
  const isFromMac = all(book, 'workbookPr').some(({ attributes }) => /^(1|true)$/.test(attributes['@_date1904'] ?? ''))
  const formats = formatsIn(read(parts['xl/styles.xml']))

  function valueOf(cell: Element): string {
    const { '@_t': type = 'n', '@_s': style = '' } = cell.attributes
    const value = all(cell, type === 'inlineStr' ? 'is' : 'v')[0]?.text ?? ''
    if (type === 's') return shared[Number(value)] ?? ''
    return (type === 'n' && asDate(value, formats[Number(style)] ?? '', isFromMac)) || value
  }

  /** Cells without content are left out, so each says itself where it stands. */
  function cellsOf(row: Element): string[] {
    const cells: string[] = []
    let column = 0
    for (const cell of all(row, 'c')) {
      const place = cell.attributes['@_r']
      if (place) column = columnOf(place)
      const value = valueOf(cell)
      if (value) cells[column] = value
      column++
    }
    return cells
  }

  /** Where the book names a sheet says nothing about the name of its file. */
  function rowsOf(sheet: Element): string[][] {
    const target = links.find((link) => link['@_Id'] === sheet.attributes['@_r:id'])?.['@_Target'] ?? ''
    const part = parts[target.startsWith('/') ? target.slice(1) : `xl/${target}`]
    return all(read(part), 'row').map(cellsOf)
  }

  return all(book, 'sheet')
    .map((sheet) => `## ${sheet.attributes['@_name']}\n\n${asTable(rowsOf(sheet))}`)
    .join('\n\n')
}

export function documentAsMarkdown(bytes: Uint8Array): string {
  const parts = unpack(bytes, (name) => name === 'word/document.xml')
  return all(read(parts['word/document.xml']), 'w:p', 'w:tbl')
    .map((block) => (block.tag === 'w:tbl' ? asTable(all(block, 'w:tr').map(cellsInWord)) : paragraphAsMarkdown(block)))
    .filter((text) => text.replaceAll('#', '').trim())
    .join('\n\n')
}

function paragraphAsMarkdown(paragraph: Element): string {
  const style = all(paragraph, 'w:pStyle')[0]?.attributes['@_w:val'] ?? ''
  const level = /^Heading([1-6])$/.exec(style)?.[1]
  return (level ? `${'#'.repeat(Number(level))} ` : '') + paragraph.text.trim()
}

/** One that was merged out of several takes their columns. */
function cellsInWord(row: Element): string[] {
  return all(row, 'w:tc').flatMap((cell) => {
    const text = all(cell, 'w:p').map((paragraph) => paragraph.text.trim())
    const width = Number(all(cell, 'w:gridSpan')[0]?.attributes['@_w:val'] ?? 1)
    return [text.filter(Boolean).join(' '), ...Array<string>(width - 1).fill('')]
  })
}
