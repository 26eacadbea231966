import { describe, expect, it } from 'vitest'
import { INITIAL_CURRICULUM } from './curriculum'
import { buildChapterStoryDeck } from './deck'
import { INITIAL_QUESTIONS } from './questions/bank'
import { parseTerms, plainText } from './terms'
import { pictures } from './visuals/pictures'
import { resolveCardVisual } from './visuals/resolveCardVisual'

const { subjects, app_info } = INITIAL_CURRICULUM
const chapters = subjects.flatMap((subject) => subject.chapters)
const exam = app_info.upcoming_exam!
const countOf = <Key extends string>(keys: Key[]) =>
  Object.fromEntries([...new Set(keys)].map((key) => [key, keys.filter((one) => one === key).length]))

/** Every pair of texts that mark terms: where it stands, both sides, and how long they may be. */
type Pair = [place: string, tr: string, gr: string, shortest: number, longest: number]
const pairs: Pair[] = [
  ...chapters.map((one): Pair => [`${one.id} summary`, one.summary_tr, one.summary_gr, 130, 260]),
  ...chapters.flatMap((chapter) =>
    chapter.sections.flatMap((section) =>
      section.bullets.map(({ tr, gr }): Pair => [`${chapter.id}: ${tr}`, tr, gr, 57, 243]),
    ),
  ),
  ...exam.notebook_questions.flatMap((one): Pair[] => [
    [`exam ${one.no}`, one.q_tr, one.q_gr, 30, 200],
    [`exam answer ${one.no}`, one.a_tr, one.a_gr, 260, 350],
  ]),
  ...INITIAL_QUESTIONS.flatMap((one): Pair[] => [
    [one.id, one.q_tr, one.q_gr, 30, 387],
    [`${one.id} explanation`, one.exp_tr, one.exp_gr, 71, 254],
    ...(one.options ?? []).map(({ id, tr, gr }): Pair => [`${one.id} option ${id}`, tr, gr, 10, 258]),
  ]),
]

it('names the same terms on both sides, in texts that fit their cards', () => {
  const terms = (text: string) => [...new Set(parseTerms(text).flatMap(({ term }) => term ?? []))].toSorted()
  for (const [place, tr, gr, shortest, longest] of pairs) {
    expect(terms(gr), place).toEqual(terms(tr))
    for (const text of [tr, gr]) {
      expect(text.length, text).toBeGreaterThanOrEqual(shortest)
      expect(text.length, text).toBeLessThanOrEqual(longest)
      expect(plainText(text)).not.toMatch(/[<>]/)
    }
  }
})

it('writes Turkish in Latin letters and Greek in Greek ones', () => {
  // A Latin "o" in a Greek word looks right and is read aloud wrongly. Names of things in the other script may stand alone.
  for (const [place, tr, gr] of pairs)
    for (const text of [tr, gr]) expect(text, place).not.toMatch(/[a-zçğıöşü][α-ωά-ώ]|[α-ωά-ώ][a-zçğıöşü]/i)
})

describe('the curriculum', () => {
  it('has the chapters, cards and words that the progress counts', () => {
    const shape = chapters.map(
      (one) => `${one.id} ${one.sections.length} ${buildChapterStoryDeck(one).length} ${one.vocab.length}`,
    )
    expect(shape).toEqual([
      'hist-ch1 2 11 5',
      'hist-ch2 2 10 4',
      'hist-ch3 2 13 4',
      'hist-ch4 2 10 4',
      'hist-rev1 2 11 2',
      'hist-arch1 2 8 5',
      'lang-ch1 1 3 2',
      'math-ch1 1 3 1',
      'env-ch1 1 3 2',
    ])
    expect(countOf(app_info.audit_report.map((entry) => entry.status))).toEqual({ corrected: 4, verified: 1 })
    expect(exam.notebook_questions.map(({ no }) => no)).toEqual([1, 2, 3])
  })
})

describe('the question bank', () => {
  it('keeps its ids, in order, in chapters that exist', () => {
    const places = new Set(subjects.flatMap((one) => one.chapters.map((chapter) => `${one.id} ${chapter.id}`)))
    for (const question of INITIAL_QUESTIONS) expect(places).toContain(`${question.subject_id} ${question.chapter_id}`)
    const numbers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => from + at)
    const ids = (tag: string, from: number, to: number) =>
      numbers(from, to).map((number) => `q-${tag}-${String(number).padStart(2, '0')}`)
    expect(INITIAL_QUESTIONS.map(({ id }) => id)).toEqual([
      ...ids('ch1', 1, 10),
      ...ids('ch2', 1, 4),
      ...ids('ch3', 1, 5),
      ...ids('ch4', 1, 4),
      ...ids('rev', 1, 4),
      ...ids('arch', 1, 3),
      ...['lang', 'math', 'env'].flatMap((tag) => ids(tag, 1, 1)),
      ...ids('ch1', 11, 12),
      ...ids('ch2', 5, 5),
      ...ids('ch3', 6, 6),
      ...ids('ch4', 5, 6),
    ])
  })

  it('mixes its kinds, and can always be answered', () => {
    const kinds = (chapterId: string) =>
      countOf(INITIAL_QUESTIONS.filter((one) => one.chapter_id === chapterId).map(({ type }) => type))
    expect(kinds('hist-ch1')).toEqual({ multiple_choice: 4, fill_blank: 2, true_false: 6 })
    expect(kinds('hist-ch2')).toEqual({ multiple_choice: 3, fill_blank: 1, matching: 1 })
    expect(kinds('hist-ch3')).toEqual({ multiple_choice: 2, fill_blank: 1, matching: 3 })
    expect(kinds('hist-ch4')).toEqual({ multiple_choice: 5, matching: 1 })
    expect(kinds('hist-rev1')).toEqual({ multiple_choice: 1, fill_blank: 3 })
    expect(kinds('hist-arch1')).toEqual({ multiple_choice: 1, fill_blank: 2 })
    expect(INITIAL_QUESTIONS.filter((one) => one.priority_fix)).toHaveLength(11)

    const withOptions = INITIAL_QUESTIONS.filter(({ type }) => type !== 'true_false')
    expect(countOf(withOptions.map(({ options }) => `${options?.length}`))).toEqual({ 2: 21, 3: 12 })
    for (const { options, correct } of withOptions) {
      expect(options![0]!.id).toBe(correct)
      expect(new Set(options!.map(({ id }) => id)).size).toBe(options!.length)
    }
    const others = INITIAL_QUESTIONS.filter(({ type }) => type === 'true_false')
    expect(countOf(others.map(({ correct }) => correct))).toEqual({ Σ: 4, Λ: 2 })
    expect(others.every(({ options }) => options === undefined)).toBe(true)
    for (const { source } of INITIAL_QUESTIONS) expect(source).toMatch(/^.{38,73}$/)
  })
})

describe('the picture of a text', () => {
  it.each([
    ['', '', 'hist-ch1', 'ch1_dorian_map.jpg'],
    ['', '', 'hist-ch2', 'ch2_colonies_map.jpg'],
    ['', '', 'hist-rev1', 'ch1_dorian_map.jpg'],
    ['Kolonide Zeus tapınağı', '', 'hist-ch2', 'wb_olympian_gods_vase.jpg'],
    ['İlyada', '', '', 'wb_homer_diagram.jpg'],
    ['İTHAKA ve TANRILAR', '', '', 'wb_homer_diagram.jpg'],
    ['', 'Οι βασιλιάδες της Σπάρτης', '', 'ch1_evrotas_valley.jpg'],
    ['<c1>Sesli harf</c1>', '', '', 'ch4_dipylon_alphabet.jpg'],
  ])('%j %j in %s', (tr, gr, chapterId, picture) => {
    expect(resolveCardVisual(tr, gr, chapterId).imgFile).toBe(picture)
  })

  it('shows each picture somewhere', () => {
    const shown = chapters.flatMap((chapter) =>
      buildChapterStoryDeck(chapter).map(({ tr, gr }) => resolveCardVisual(tr, gr, chapter.id).imgFile),
    )
    expect([...new Set(shown)].toSorted()).toEqual(Object.keys(pictures).toSorted())
  })
})
