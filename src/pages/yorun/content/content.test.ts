/*
 * Holds the written content to the rules that the rest of the app builds on. The curriculum is
 * flattened into chapters and, with the exam and the question bank, into pairs of Turkish and
 * Greek text; the first tests walk those pairs. The others check that ids, questions and chapters
 * fit together and that the texts lead to the right pictures. Most failures name the place of the
 * faulty text, because it is passed to expect as the message.
 */
import { describe, expect, it } from 'vitest'
import { INITIAL_CURRICULUM } from './curriculum'
import { buildChapterStoryDeck } from './deck'
import { INITIAL_QUESTIONS } from './questions/bank'
import { parseTerms, plainText } from './terms'
import { pictures } from './visuals/pictures'
import { resolveCardVisual } from './visuals/resolveCardVisual'

const { subjects, app_info } = INITIAL_CURRICULUM
const chapters = subjects.flatMap((subject) => subject.chapters)
/**
 * The pairs below read the exam while the file loads, so without one no test here would run at
 * all.
 */
const exam = app_info.upcoming_exam!

/** Every pair of texts that mark terms: where it stands, both sides, and how many letters its place has room for. */
type Pair = [place: string, tr: string, gr: string, room: number]
/**
 * A text added to the content in a new field is checked only once it is listed here. True-or-false
 * questions bring no options, hence the empty list in their place.
 */
const pairs: Pair[] = [
  ...chapters.map((one): Pair => [`${one.id} summary`, one.summary_tr, one.summary_gr, 300]),
  ...chapters.flatMap((chapter) =>
    chapter.sections.flatMap((section) =>
      section.bullets.map(({ tr, gr }): Pair => [`${chapter.id}: ${tr}`, tr, gr, 300]),
    ),
  ),
  ...exam.notebook_questions.flatMap((one): Pair[] => [
    [`exam ${one.no}`, one.q_tr, one.q_gr, 300],
    [`exam answer ${one.no}`, one.a_tr, one.a_gr, 400],
  ]),
  ...INITIAL_QUESTIONS.flatMap((one): Pair[] => [
    [one.id, one.q_tr, one.q_gr, 400],
    [`${one.id} explanation`, one.exp_tr, one.exp_gr, 300],
    ...(one.options ?? []).map(({ id, tr, gr }): Pair => [`${one.id} option ${id}`, tr, gr, 300]),
  ]),
]

it('names the same terms on both sides, in texts that fit their cards', () => {
  // Each term counts once and in sorted order, so one side may repeat a term or name it earlier
  // than the other. Pieces of text without a term drop out, as flatMap flattens the empty list
  // away.
  const terms = (text: string) => [...new Set(parseTerms(text).flatMap(({ term }) => term ?? []))].toSorted()
  for (const [place, tr, gr, room] of pairs) {
    expect(terms(gr), place).toEqual(terms(tr))
    for (const text of [tr, gr]) {
      expect(text.trim(), place).not.toBe('')
      // The marks count too: a pair such as <c1> and </c1> takes 9 of the 300 or 400 characters.
      expect(text.length, text).toBeLessThanOrEqual(room)
      expect(plainText(text)).not.toMatch(/[<>]/)
    }
  }
})

// Only letters that touch are caught, in either order. A tag does no harm, because its angle
// bracket stands between the Latin c and the Greek word.
it('writes Turkish in Latin letters and Greek in Greek ones', () => {
  // A Latin "o" in a Greek word looks right and is read aloud wrongly. Names of things in the other script may stand alone.
  for (const [place, tr, gr] of pairs)
    for (const text of [tr, gr]) expect(text, place).not.toMatch(/[a-zçğıöşü][α-ωά-ώ]|[α-ωά-ώ][a-zçğıöşü]/i)
})

it('gives each chapter an id of its own, and something to study in every activity', () => {
  expect(chapters.map(({ id }) => id)).toEqual([...new Set(chapters.map(({ id }) => id))])
  for (const chapter of chapters) {
    // The first card is the summary, which is no fact.
    const facts = buildChapterStoryDeck(chapter).length - 1
    const questions = INITIAL_QUESTIONS.filter((one) => one.chapter_id === chapter.id).length
    expect([facts, chapter.vocab.length, questions], chapter.id).not.toContain(0)
  }
})

describe('the question bank', () => {
  it('keeps the questions that tablets have progress for, in their order, and adds new ones behind them', () => {
    const places = new Set(subjects.flatMap((one) => one.chapters.map((chapter) => `${one.id} ${chapter.id}`)))
    for (const question of INITIAL_QUESTIONS) expect(places).toContain(`${question.subject_id} ${question.chapter_id}`)
    const numbers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => from + at)
    const named = (tag: string, from: number, to: number) =>
      numbers(from, to).map((number) => `q-${tag}-${String(number).padStart(2, '0')}`)
    // These 39 ids must open the bank in just this order. That is why ch1 appears twice: numbers
    // 11 and 12 came behind the other groups, not after number 10. A new question goes to the end
    // of the bank, and a removed or moved one fails here.
    const known = [
      ...named('ch1', 1, 10),
      ...named('ch2', 1, 4),
      ...named('ch3', 1, 5),
      ...named('ch4', 1, 4),
      ...named('rev', 1, 4),
      ...named('arch', 1, 3),
      ...['lang', 'math', 'env'].flatMap((tag) => named(tag, 1, 1)),
      ...named('ch1', 11, 12),
      ...named('ch2', 5, 5),
      ...named('ch3', 6, 6),
      ...named('ch4', 5, 6),
    ]
    const ids = INITIAL_QUESTIONS.map(({ id }) => id)
    expect(ids.slice(0, known.length)).toEqual(known)
    expect(new Set(ids).size).toBe(ids.length)
  })

  it('can always be answered', () => {
    for (const { id, type, options, correct, source } of INITIAL_QUESTIONS) {
      expect(source.trim(), id).not.toBe('')
      // Such a question has no options of its own, and its answer is one of these two Greek
      // letters.
      if (type === 'true_false') {
        expect([options, ['Σ', 'Λ'].includes(correct)], id).toEqual([undefined, true])
        continue
      }
      const choices = options!.map((option) => option.id)
      // The right option is written first, and no two options share an id.
      expect([choices[0], new Set(choices).size], id).toEqual([correct, choices.length])
      expect(choices.length, id).toBeGreaterThan(1)
    }
  })
})

describe('the picture of a text', () => {
  // Without a telling word the chapter decides, but a word in the text goes before it: Zeus wins
  // over the map of chapter 2. The row in capitals matters because plain lower-casing turns İ into
  // an i with an extra combining dot, which a simple search for "ithaka" would miss.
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
    // Works both ways: a picture that no card leads to fails, and so does a card whose picture is
    // not in the list.
    expect([...new Set(shown)].toSorted()).toEqual(Object.keys(pictures).toSorted())
  })
})
