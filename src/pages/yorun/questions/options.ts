import type { LessonQuestion } from '../content/records'

export interface DisplayOption {
  id: string
  badge: string
  tr: string
  gr: string
}

const trueOrFalse: DisplayOption[] = [
  { id: 'Σ', badge: '✓', tr: 'Doğru', gr: 'Σωστό' },
  { id: 'Λ', badge: '✗', tr: 'Yanlış', gr: 'Λάθος' },
]

/** Some papers number their answers; the badges do that here. */
const withoutLetter = (text = '') => text.replace(/(^|[\s>])[A-Da-dΑΒΓΔαβγδ]\.\s+/g, '$1')

export const optionsOf = ({ type, options = [] }: LessonQuestion): DisplayOption[] =>
  type === 'true_false'
    ? trueOrFalse
    : options.map(({ id, tr, gr }, place) => ({
        id,
        badge: 'ABCD'[place] ?? String(place + 1),
        tr: withoutLetter(tr),
        gr: withoutLetter(gr),
      }))
