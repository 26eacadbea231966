import { unpack } from '../archives.ts'
import { all, type Element, read } from './xml.ts'

export interface Slide {
  slide_number: number
  title: string
  paragraphs: string[]
}

const numberIn = (name: string) => Number(/\d+/.exec(name)?.[0] ?? 0)
const inOrder = (names: string[]) => names.toSorted((a, b) => numberIn(a) - numberIn(b))

/** A row of a table stays one. */
const textOf = (block: Element) =>
  block.tag === 'a:tr'
    ? all(block, 'a:tc')
        .map((cell) => cell.text.trim())
        .filter(Boolean)
        .join(' | ')
    : block.text.trim()

export function readSlides(bytes: Uint8Array): Slide[] {
  const parts = unpack(bytes, (name) => /^ppt\/slides\/slide\d+\.xml$/.test(name))
  return inOrder(Object.keys(parts)).map((name, index) => {
    const words = all(read(parts[name]), 'a:p', 'a:tr').map(textOf)
    const [title = '', ...paragraphs] = words.filter(Boolean)
    return { slide_number: index + 1, title, paragraphs }
  })
}
