import type { LearningApp } from '../learningApp'
import { activeDeck, getActiveChapter, notebookQuestions } from '../places/whereabouts'
import { optionsOf } from '../questions/options'

export type SpokenLanguage = 'tr' | 'el'

type Spoken = [text: string, lang: SpokenLanguage]

/** What the child may tap next: it is fetched before she does, so that it sounds at once. */
export function textsToPrepare({ state, game }: Pick<LearningApp, 'state' | 'game'>): Spoken[] {
  const chapter = getActiveChapter(state)
  if (state.deviceAuthStatus !== 'approved' || state.panelMode === 'parent' || !chapter) return []
  const both = (tr: string, gr: string): Spoken[] => [
    [tr, 'tr'],
    [gr, 'el'],
  ]
  switch (state.studentTab) {
    case 'lesson':
      return activeDeck(state)
        .slice(state.activeCardIndex, state.activeCardIndex + 2)
        .flatMap((card) => both(card.tr, card.gr))
    case 'vocab':
      return chapter.vocab.map((entry): Spoken => [entry.gr, 'el'])
    case 'exam19':
      return notebookQuestions(state).flatMap(({ q_gr, a_tr, a_gr }): Spoken[] => [[q_gr, 'el'], ...both(a_tr, a_gr)])
    case 'practice': {
      const question = game.shownQuestion()
      if (!question) return []
      return [
        ...both(question.q_tr, question.q_gr),
        ...optionsOf(question).flatMap((option) => both(option.tr, option.gr)),
        ...both(question.exp_tr, question.exp_gr),
      ]
    }
    default:
      return []
  }
}
