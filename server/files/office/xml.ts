import { XMLParser } from 'fast-xml-parser'
import { strFromU8 } from 'fflate'
import { tooLarge } from '../tooLarge.ts'

/*
 * Office documents are archives of XML.
 */

/** A text stays as it was written: "12.500" is no 12.5. */
const parser = new XMLParser({
  preserveOrder: true,
  ignoreAttributes: false,
  trimValues: false,
  parseTagValue: false,
  htmlEntities: true,
})

/** What was taken out but may come back, what stands there once more for old programs, and how words are spoken. */
export const unseen = new Set(['w:pPr', 'w:del', 'w:moveFrom', 'mc:Fallback', 'rPh'])

export interface Element {
  tag: string
  attributes: Record<string, string>
  children: Element[]
  /** Only texts themselves have it, and what is shown as one. */
  text?: string
}

type Raw = Record<string, unknown> & { ':@'?: Record<string, string> }

/** Each becomes a record: a small archive may hold so many that they fill the memory. */
const mostTags = 1_000_000
const tagBegin = '<'.charCodeAt(0)

const tagsIn = (xml: Uint8Array) => xml.reduce((count, byte) => (byte === tagBegin ? count + 1 : count), 0)

export function read(xml: Uint8Array | undefined): Element {
  if (xml && tagsIn(xml) > mostTags) throw tooLarge()
  const children = xml ? (parser.parse(strFromU8(xml)) as Raw[]).map(element) : []
  return { tag: '', attributes: {}, children }
}

function element(raw: Raw): Element {
  const name = Object.keys(raw).find((key) => key !== ':@') ?? ''
  if (name === '#text') return { tag: name, attributes: {}, children: [], text: String(raw['#text']) }
  // Some programs write all that belongs to a workbook so.
  const tag = name.replace(/^x:/, '')
  return { tag, attributes: raw[':@'] ?? {}, children: (raw[name] as Raw[]).map(element) }
}

/** The outermost elements of these kinds that are seen, in the order in which they stand. */
export const all = (root: Element, ...tags: string[]): Element[] =>
  unseen.has(root.tag)
    ? []
    : root.children.flatMap((child) => (tags.includes(child.tag) ? [child] : all(child, ...tags)))

/** The element to which this path leads. */
export const at = (root: Element | undefined, ...path: string[]): Element | undefined =>
  path.reduce((parent, tag) => parent?.children.find((child) => child.tag === tag), root)

/** What Word or Excel sets there. */
export function valueAt(root: Element | undefined, ...path: string[]): string | undefined {
  const attributes = at(root, ...path)?.attributes
  return attributes?.['@_w:val'] ?? attributes?.['@_m:val'] ?? attributes?.['@_val']
}

/** What Excel and PowerPoint say beside a name. */
export const isYes = (value = '') => /^(1|true)$/.test(value)
export const isNo = (value = '') => /^(0|false|off)$/.test(value)

/** Without a value, they mean yes. */
export const isOn = (setting: Element | undefined) => Boolean(setting) && !isNo(valueAt(setting))
