import { gap, struck } from '../markdown.ts'
import { inFont, lowered, raised } from './symbols.ts'
import { all, at, type Element, isOn, unseen, valueAt } from './xml.ts'

/** All other texts say where a picture lies, or how a field is made. */
const written = new Set(['w:t', 'a:t', 'm:t', 't', 'v'])

const inside = ({ tag, children }: Element): string =>
  children.map((child) => (child.tag === '#text' && !written.has(tag) ? '' : textOf(child))).join('')

/** In a text box or a cell, one paragraph follows the other. */
const paragraph = (element: Element) => `${inside(element)}\n`

/** The font that draws a run. For the signs alone, which stand where no letters are, PowerPoint names one more. */
function drawn(text: string, look: Element | undefined): string {
  const nameAt = (tag: string) => at(look, tag)?.attributes['@_typeface']
  const font = at(look, 'w:rFonts')?.attributes['@_w:ascii'] ?? nameAt('a:latin') ?? valueAt(look, 'rFont')
  const words = text.replace(/[\uF000-\uF0FF]/g, (sign) => inFont(nameAt('a:sym'), sign) || sign)
  return inFont(font, words)
}

/** Words that look alike. Word and Excel describe them in elements, PowerPoint in attributes. */
function run(element: Element): string {
  const look = element.children.find(({ tag }) => /^(w:|a:)?rPr$/.test(tag))
  if (isOn(at(look, 'w:vanish'))) return ''
  const { '@_baseline': baseline, '@_strike': strike = 'noStrike' } = look?.attributes ?? {}
  const height = valueAt(look, 'w:vertAlign') ?? valueAt(look, 'vertAlign')
  const isStruck = strike !== 'noStrike' || ['w:strike', 'w:dstrike', 'strike'].some((tag) => isOn(at(look, tag)))
  let text = drawn(inside(element), look)
  if (height === 'superscript' || Number(baseline) > 0) text = raised(text)
  if (height === 'subscript' || Number(baseline) < 0) text = lowered(text)
  return isStruck ? struck(text) : text
}

/** Of a formula, whose lines are drawn. */
function together(part: Element | undefined): string {
  const text = part ? inside(part).trim() : ''
  return /^([\p{L}\d.,]*|\([^()]*\))$/u.test(text) ? text : `(${text})`
}
function power(element: Element): string {
  const text = together(element)
  const inPlace = raised(text)
  return text && inPlace === text ? `^${text}` : inPlace
}
function root(element: Element): string {
  const degree = all(element, 'm:deg').map(inside).join('')
  // Beside a number, it is no power of it.
  return `${degree && ` ${raised(degree)}`}√${together(at(element, 'm:e'))}`
}
/** Word draws the brackets, too. */
function inBrackets(element: Element): string {
  const sign = (name: string, usual: string) => valueAt(element, 'm:dPr', name) ?? usual
  const parts = all(element, 'm:e').map(inside)
  return sign('m:begChr', '(') + parts.join(sign('m:sepChr', '|')) + sign('m:endChr', ')')
}

/** Of formulas that stand below and beside each other. */
const linesOf = (tag: string, between: string) => (element: Element) => all(element, tag).map(textOf).join(between)

/** A form of old says by its place in the list what was chosen. */
function chosen(list: Element): string {
  const place = valueAt(list, 'w:result') ?? valueAt(list, 'w:default') ?? 0
  return valueAt(all(list, 'w:listEntry')[Number(place)]) ?? ''
}

const readings = new Map<string, (element: Element) => string>([
  ['w:br', () => '\n'],
  ['w:cr', () => '\n'],
  ['a:br', () => '\n'],
  ['w:tab', () => gap],
  ['w:ptab', () => gap],
  ['w:noBreakHyphen', () => '-'],
  [
    'w:sym',
    ({ attributes }) => inFont(attributes['@_w:font'], String.fromCharCode(Number(`0x${attributes['@_w:char']}`))),
  ],
  ['w:ddList', chosen],
  ['w:checkBox', (box) => (isOn(at(box, 'w:checked') ?? at(box, 'w:default')) ? '☒' : '☐')],
  ['w:p', paragraph],
  ['a:p', paragraph],
  ['w:r', run],
  ['a:r', run],
  ['r', run],
  // Beside a number, it is no part of it.
  ['m:f', (fraction) => ` ${together(at(fraction, 'm:num'))}/${together(at(fraction, 'm:den'))}`],
  ['m:m', linesOf('m:mr', '\n')],
  ['m:mr', linesOf('m:e', gap)],
  ['m:eqArr', linesOf('m:e', '\n')],
  ['m:rad', root],
  ['m:d', inBrackets],
  ['m:nary', (sum) => (valueAt(sum, 'm:naryPr', 'm:chr') ?? '∫') + inside(sum)],
  ['m:sup', power],
  ['m:sub', (element) => lowered(inside(element))],
])

/** What a reader sees of it. */
export function textOf(element: Element): string {
  if (unseen.has(element.tag)) return ''
  return element.text?.replaceAll('\t', gap) ?? (readings.get(element.tag) ?? inside)(element)
}
