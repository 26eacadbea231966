import { all, type Element, isYes } from './xml.ts'

/** Excel's own bound: no sheet has more. */
const mostColumns = 16_384

/** Cells that were merged into one, whose content stands in the first of them. Most cells are such an area by themselves. */
interface Area {
  left: number
  right: number
  top: number
  bottom: number
}

export interface SeenCell {
  /** Among the columns that are seen. */
  place: number
  cell: Element
}

const isHidden = ({ attributes }: Element) => isYes(attributes['@_hidden'])

/** "C" of "C7" is the third column. */
const columnOf = (place: string) =>
  [...place.replace(/\d/g, '')].reduce((column, letter) => column * 26 + letter.charCodeAt(0) - 64, 0) - 1
const rowOf = (place: string) => Number(/\d+/.exec(place))

/** From "A1:B2". */
function areaOf({ attributes: { '@_ref': ref = '' } }: Element): Area {
  const [first = '', last = first] = ref.split(':')
  return { left: columnOf(first), right: columnOf(last), top: rowOf(first), bottom: rowOf(last) }
}

/** Where an area stands among the columns that are seen; -1 where all of its own are hidden. */
function placesAmong(hidden: Element[]) {
  const seen = new Uint8Array(mostColumns).fill(1)
  for (const { attributes } of hidden) seen.fill(0, Number(attributes['@_min']) - 1, Number(attributes['@_max']))
  const before = [0]
  for (const isSeen of seen) before.push(before.at(-1)! + isSeen)
  return ({ left, right }: Area) => (before[right + 1]! > before[left]! ? before[left]! : -1)
}

/**
 * The rows of a sheet as one sees them. What lies below a merged cell may still hold what it held before: it is left out.
 * The merged cell itself is seen as long as one of its rows and one of its columns are.
 */
export function seenRows(sheet: Element): SeenCell[][] {
  const placeOf = placesAmong(all(sheet, 'col').filter(isHidden))
  const merged = all(sheet, 'mergeCell')
    .map(areaOf)
    .filter(({ top, bottom }) => top <= bottom)
    .toSorted((one, other) => other.top - one.top)
  /** For each column the one that has begun there last. */
  const mergedAt = Array.from<Area | undefined>({ length: mostColumns })
  /** Also of the hidden rows above: some reach down to one that is seen. */
  let cells: (Area & { cell: Element })[] = []
  let row = 0

  function take(cell: Element, column: number) {
    const area = mergedAt[column]
    if (!area || area.bottom < row) cells.push({ left: column, right: column, top: row, bottom: row, cell })
    else if (area.left === column && area.top === row) cells.push({ ...area, cell })
  }

  return all(sheet, 'row').flatMap((line) => {
    // Some programs leave out these numbers, but then no row and no cell.
    row = Number(line.attributes['@_r'] ?? row + 1)
    while (merged.length && merged.at(-1)!.top <= row) {
      const area = merged.pop()!
      mergedAt.fill(area, area.left, area.right + 1)
    }
    let column = 0
    for (const cell of all(line, 'c')) {
      const name = cell.attributes['@_r']
      if (name) column = columnOf(name)
      take(cell, column++)
    }
    if (isHidden(line)) return []
    const here = cells.filter(({ bottom }) => row <= bottom)
    cells = []
    return [here.map((area) => ({ place: placeOf(area), cell: area.cell })).filter(({ place }) => place >= 0)]
  })
}
