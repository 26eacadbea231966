import { XMLParser } from 'fast-xml-parser'
import { strFromU8 } from 'fflate'
import { unpack } from './archives.ts'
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

const all = (root: Element, tag: string): Element[] =>
  root.children.flatMap((child) => (child.tag === tag ? [child] : all(child, tag)))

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

/** A workbook as one Markdown table a sheet. */
export function workbookAsMarkdown(bytes: Uint8Array): string {
  const parts = unpack(bytes, (name) => /^xl\/(workbook|sharedStrings|worksheets\/sheet\d+)\.xml$/.test(name))
  const shared = all(read(parts['xl/sharedStrings.xml']), 'si').map(({ text }) => text)
  const names = all(read(parts['xl/workbook.xml']), 'sheet').map(({ attributes }) => attributes['@_name'] ?? '')
  const sheets = inOrder(Object.keys(parts).filter((name) => name.includes('worksheets')))
  return sheets
    .map((sheet, index) => {
      const rows = all(read(parts[sheet]), 'row').map((row) =>
        all(row, 'c').map((cell) => {
          const value = all(cell, cell.attributes['@_t'] === 'inlineStr' ? 'is' : 'v')[0]?.text ?? ''
          return cell.attributes['@_t'] === 's' ? (shared[Number(value)] ?? '') : value
        }),
      )
      return `## ${names[index] || `Sayfa ${index + 1}`}\n\n${asTable(rows)}`
    })
    .join('\n\n')
}

export function documentAsMarkdown(bytes: Uint8Array): string {
  const parts = unpack(bytes, (name) => name === 'word/document.xml')
  return all(read(parts['word/document.xml']), 'w:p')
    .map((paragraph) => {
      const style = all(paragraph, 'w:pStyle')[0]?.attributes['@_w:val'] ?? ''
      const level = /^Heading([1-6])$/.exec(style)?.[1]
      return (level ? `${'#'.repeat(Number(level))} ` : '') + paragraph.text.trim()
    })
    .filter((text) => text.replaceAll('#', '').trim())
    .join('\n\n')
}
