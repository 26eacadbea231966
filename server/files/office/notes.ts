import { inLines } from '../markdown.ts'
import { written } from './numbering.ts'
import { raised } from './symbols.ts'
import { textOf } from './words.ts'
import { all, type Element } from './xml.ts'

/** Puts its number at each place of a text that a note belongs to, and gives these notes, as they stand below it. */
export function takeNotes(body: Element, kind: 'footnote' | 'endnote', notes: Element): string[] {
  const texts = new Map(all(notes, `w:${kind}`).map((note) => [note.attributes['@_w:id'], note]))
  return all(body, `w:${kind}Reference`).map((place, index) => {
    place.text = raised(written(index + 1, kind === 'footnote' ? 'decimal' : 'lowerRoman'))
    const id = place.attributes['@_w:id']
    const note = texts.get(id)
    // It belongs to one place, however many a damaged document names.
    texts.delete(id)
    return `${place.text} ${note ? inLines(textOf(note)) : ''}`
  })
}
