import { gap, withStrokes } from '../markdown.ts'
import { openDocument } from './parts.ts'
import { textOf } from './words.ts'
import { all, at, type Element, isNo, isYes } from './xml.ts'

export interface Slide {
  slide_number: number
  title: string
  paragraphs: string[]
}

const wordsOf = (element: Element) => withStrokes(textOf(element)).trim()

/** A row of a table stays one, and each of its cells in its column. */
function lineOf(block: Element): string {
  if (block.tag === 'a:p') return wordsOf(block)
  const cells = all(block, 'a:tc').map((cell) => wordsOf(cell).replace(/\n+/g, gap))
  return cells.some(Boolean) ? cells.join(' | ') : ''
}

/** In the list of all that lies on a slide, each shape has an eye that can be closed. */
const isHidden = ({ children }: Element) =>
  children.some((facts) => isYes(at(facts, 'p:cNvPr')?.attributes['@_hidden']))

function withoutHidden(element: Element): Element {
  const seen = element.children.filter((child) => !isHidden(child))
  return { ...element, children: seen.map(withoutHidden) }
}

export function readSlides(bytes: Uint8Array): Slide[] {
  const { main, partWith } = openDocument(bytes, 'slide')
  return all(main, 'p:sldId').flatMap(({ attributes }, index) => {
    const slide = partWith(attributes['@_r:id'])
    if (isNo(at(slide, 'p:sld')?.attributes['@_show'])) return []
    const blocks = all(withoutHidden(slide), 'a:p', 'a:tr').filter(lineOf)
    const lines = blocks.map(lineOf)
    // A table has none.
    const title = blocks[0]?.tag === 'a:p' ? lines.shift()! : ''
    return { slide_number: index + 1, title, paragraphs: lines }
  })
}
