import type { Styles } from './styles.ts'
import { all, at, type Element, isOn, valueAt } from './xml.ts'

/** What stands before a paragraph without being written there: "3.2.", "b)" or a bullet. */
export interface Mark {
  sign: string
  level: number
}

export const bullet = '•'

interface Level {
  start: number
  /** It begins anew behind a paragraph of a level before this one. */
  restartsBelow: number
  format: string
  /** "%1.%2." stands for the numbers of the first two levels. */
  pattern: string
  style: string | undefined
  isLegal: boolean
}

interface List {
  levels: Level[]
  /** Lists of one kind go on where the last one has stopped. */
  counts: (number | undefined)[]
  /** The levels that this one begins anew at their first paragraph. */
  renewed: Set<number>
}

const levelsOfWord = Array.from({ length: 9 }, (_, level) => level)
const longestPattern = 100
/** Letters and Roman numbers grow with what they count. */
const largestInLetters = 780

const inLetters = (number: number) => String.fromCharCode(97 + ((number - 1) % 26)).repeat(Math.ceil(number / 26))

const roman = Object.entries({ d: 500, cd: 400, c: 100, xc: 90, l: 50, xl: 40, x: 10, ix: 9, v: 5, iv: 4, i: 1 })
function inRoman(number: number): string {
  const largest = roman.find(([, value]) => value <= number)
  return largest ? largest[0] + inRoman(number - largest[1]) : ''
}

const formats = new Map<string, (number: number) => string>([
  ['lowerLetter', inLetters],
  ['upperLetter', (number) => inLetters(number).toUpperCase()],
  ['lowerRoman', inRoman],
  ['upperRoman', (number) => inRoman(number).toUpperCase()],
  ['decimalZero', (number) => String(number).padStart(2, '0')],
  ['ordinal', (number) => `${number}.`],
  ['none', () => ''],
])

export function written(number: number, format: string): string {
  const isOrdinary = number > 0 && number <= largestInLetters
  return (isOrdinary && formats.get(format)?.(number)) || String(number)
}

const inPlaces = (levels: Element[]) =>
  levelsOfWord.map((level) => levels.find(({ attributes }) => attributes['@_w:ilvl'] === String(level)))

/** Counts the paragraphs of a document, which have to come in their order. */
export function createNumbering(numbering: Element, styles: Styles) {
  const kinds = all(numbering, 'w:abstractNum').map((kind) => ({
    id: kind.attributes['@_w:abstractNumId'],
    link: valueAt(kind, 'w:numStyleLink'),
    name: valueAt(kind, 'w:styleLink'),
    levels: inPlaces(all(kind, 'w:lvl')),
    counts: [] as List['counts'],
  }))
  const kindsById = new Map(kinds.map((kind) => [kind.id, kind]))
  const kindsByName = new Map(kinds.map((kind) => [kind.name, kind]))
  const lists = new Map(all(numbering, 'w:num').map((list) => [list.attributes['@_w:numId'], listOf(list)]))

  function listOf(list: Element): List {
    const named = kindsById.get(valueAt(list, 'w:abstractNumId'))
    const kind = named?.link ? kindsByName.get(named.link) : named
    const changes = inPlaces(all(list, 'w:lvlOverride'))
    const levels = changes.map((change, level): Level => {
      const definition = at(change, 'w:lvl') ?? kind?.levels[level]
      return {
        start: Number(valueAt(change, 'w:startOverride') ?? valueAt(definition, 'w:start') ?? 0),
        restartsBelow: Number(valueAt(definition, 'w:lvlRestart') ?? level),
        format: valueAt(definition, 'w:numFmt') ?? 'decimal',
        pattern: (valueAt(definition, 'w:lvlText') ?? '').slice(0, longestPattern),
        style: valueAt(definition, 'w:pStyle'),
        isLegal: isOn(at(definition, 'w:isLgl')),
      }
    })
    const renewed = new Set(levelsOfWord.filter((level) => at(changes[level], 'w:startOverride')))
    return { levels, counts: kind?.counts ?? [], renewed }
  }

  return function markOf(paragraph: Element): Mark | null {
    const looks = [paragraph, ...styles.stylesOf(paragraph)]
    const find = (tag: string) =>
      looks.map((look) => valueAt(look, 'w:pPr', 'w:numPr', tag)).find((value) => value !== undefined)
    const list = lists.get(find('w:numId'))
    if (!list) return null
    const { levels, counts, renewed } = list
    const ofStyle = levels.findIndex(({ style }) => style && style === valueAt(paragraph, 'w:pPr', 'w:pStyle'))
    const level = Number(find('w:ilvl') ?? Math.max(ofStyle, 0))
    if (!levels[level]) return null
    const { start, format, pattern, isLegal } = levels[level]
    const before = renewed.delete(level) ? undefined : counts[level]
    counts[level] = before === undefined ? start : before + 1
    for (const deeper of levelsOfWord.slice(level + 1))
      if (level < levels[deeper]!.restartsBelow) counts[deeper] = undefined
    if (format === 'bullet') return { sign: bullet, level }
    const numberAt = (place: number) =>
      written(counts[place] ?? levels[place]!.start, isLegal ? 'decimal' : levels[place]!.format)
    return { sign: pattern.replace(/%([1-9])/g, (_, place) => numberAt(Number(place) - 1)), level }
  }
}
