import type { RadarFeedCard, RadarReportItem } from '../window/state/cards'
import { books } from './books'
import { courses } from './courses'
import { finds } from './finds'

/** A card as somebody writes it down, with its line in the report. The rest follows. */
export type CardSeed = Omit<
  RadarFeedCard,
  'id' | 'repKey' | 'inReport' | 'singleExecuted' | 'singleNote' | 'microOpen' | 'microInput'
> &
  Partial<Pick<RadarFeedCard, 'singleExecuted' | 'singleNote'>> & {
    /** Its note says that the line is done already. */
    report: Pick<RadarReportItem, 'tag' | 'text'> & { note?: string }
  }

interface Feed {
  cards: RadarFeedCard[]
  reportItems: RadarReportItem[]
}

const atRest = { inReport: true, singleExecuted: false, singleNote: '', microOpen: false, microInput: '' }
const sealed = 'Bilişsel Belleğe Alındı'

/** The feed as it lies when the window opens: finds, courses, books. Nothing in it is shared with an earlier one. */
export function createFeed(): Feed {
  const feed: Feed = { cards: [], reportItems: [] }
  finds.forEach((seed, index) => add(feed, seed, `${index + 1}`, {}))
  courses.forEach((seed, index) => add(feed, seed, `course-${index + 1}`, { isAcademy: true }))
  books.forEach((seed, index) => add(feed, seed, `lib-${index + 1}`, { isLibrary: true }))
  return feed
}

function add(
  { cards, reportItems }: Feed,
  seed: CardSeed,
  name: string,
  kind: Pick<RadarFeedCard, 'isAcademy' | 'isLibrary'>,
) {
  const { report, ...texts } = structuredClone(seed)
  const { mindmapRoot, mindmapBranches } = texts
  const ofBook: Partial<RadarFeedCard> = kind.isLibrary
    ? { libraryStatus: 'synthesized', mindmap: { title: mindmapRoot!, branches: mindmapBranches! } }
    : {}
  cards.push({ ...atRest, id: `card-${name}`, repKey: `rep-${name}`, ...texts, ...kind, ...ofBook })

  const note = report.note ?? (kind.isLibrary ? sealed : '')
  const { tag, text } = report
  reportItems.push({ id: `rep-${name}`, tag, text, checked: true, singleDone: note !== '', note, ...kind })
}
