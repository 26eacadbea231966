import { remembered } from './remembered.ts'
import { all, at, type Element, valueAt } from './xml.ts'

/** Word goes no deeper. */
const mostAncestors = 10

/** By which words are no longer valid, or not to be seen. */
const marks = new Set(['w:vanish', 'w:strike', 'w:dstrike'])

/** What a paragraph looks like stands at itself, else at its style, else at the styles that this one is based on. */
export function createStyles(styles: Element) {
  const known = new Map(all(styles, 'w:style').map((style) => [style.attributes['@_w:styleId'], style]))

  const stylesOf = (paragraph: Element) => ancestryOf(valueAt(paragraph, 'w:pPr', 'w:pStyle'))

  function ancestryOf(name: string | undefined): Element[] {
    const found: Element[] = []
    let style = known.get(name)
    while (style && found.length <= mostAncestors) {
      found.push(style)
      style = known.get(valueAt(style, 'w:basedOn'))
    }
    return found
  }

  const marksOf = remembered((name: string | undefined) =>
    ancestryOf(name).flatMap((style) => at(style, 'w:rPr')?.children.filter(({ tag }) => marks.has(tag)) ?? []),
  )

  /** Gives words, and the ends of paragraphs, the marks of their styles behind their own: the first one of a kind holds. */
  function mark(element: Element, ofParagraph: Element[] = []): Element {
    if (element.tag === 'w:r' || element.tag === 'w:pPr') {
      const own = at(element, 'w:rPr')
      const children = [...(own?.children ?? []), ...marksOf(valueAt(own, 'w:rStyle')), ...ofParagraph]
      const others = element.children.filter((child) => child !== own)
      element.children = [{ tag: 'w:rPr', attributes: {}, children }, ...others]
    }
    const passedOn = element.tag === 'w:p' ? marksOf(valueAt(element, 'w:pPr', 'w:pStyle')) : ofParagraph
    for (const child of element.children) mark(child, passedOn)
    return element
  }

  /** Word in Turkish calls the style "Balk1", whose name is "heading 1" in every language. */
  function headingLevelOf(paragraph: Element): number {
    const names = stylesOf(paragraph).map((style) => valueAt(style, 'w:name'))
    const levels = [valueAt(paragraph, 'w:pPr', 'w:pStyle'), ...names].map((name) =>
      /^heading ?([1-6])$/i.exec(name ?? ''),
    )
    return Number(levels.find(Boolean)?.[1] ?? 0)
  }

  return { stylesOf, headingLevelOf, mark }
}

export type Styles = ReturnType<typeof createStyles>
