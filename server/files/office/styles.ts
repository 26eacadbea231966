import { all, type Element, valueAt } from './xml.ts'

/** Word goes no deeper. */
const mostAncestors = 10

/** What a paragraph looks like stands at itself, else at its style, else at the styles that this one is based on. */
export function createStyles(styles: Element) {
  const known = new Map(all(styles, 'w:style').map((style) => [style.attributes['@_w:styleId'], style]))

  function stylesOf(paragraph: Element): Element[] {
    const found: Element[] = []
    let style = known.get(valueAt(paragraph, 'w:pPr', 'w:pStyle'))
    while (style && found.length <= mostAncestors) {
      found.push(style)
      style = known.get(valueAt(style, 'w:basedOn'))
    }
    return found
  }

  /** Word in Turkish calls the style "Balk1", whose name is "heading 1" in every language. */
  function headingLevelOf(paragraph: Element): number {
    const names = stylesOf(paragraph).map((style) => valueAt(style, 'w:name'))
    const levels = [valueAt(paragraph, 'w:pPr', 'w:pStyle'), ...names].map((name) =>
      /^heading ?([1-6])$/i.exec(name ?? ''),
    )
    return Number(levels.find(Boolean)?.[1] ?? 0)
  }

  return { stylesOf, headingLevelOf }
}

export type Styles = ReturnType<typeof createStyles>
