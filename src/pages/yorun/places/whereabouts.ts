import { buildChapterStoryDeck } from '../content/deck'
import type { CurriculumChapter, CurriculumSubject, LessonCard, LessonQuestion } from '../content/records'
import type { LearningAppState } from '../state'

/** The subject with this id, else the first one. */
export const getActiveSubject = ({ curriculum, activeSubjectId }: LearningAppState): CurriculumSubject =>
  curriculum.subjects.find((subject) => subject.id === activeSubjectId) ?? curriculum.subjects[0]!

/** The chapter of the active subject with this id, else that subject's first one. */
export function getActiveChapter(state: LearningAppState): CurriculumChapter | undefined {
  const { chapters } = getActiveSubject(state)
  return chapters.find((chapter) => chapter.id === state.activeChapterId) ?? chapters[0]
}

/** All questions of a chapter, whatever is filtered. */
export const questionsOf = ({ questions }: LearningAppState, chapterId: string | undefined): LessonQuestion[] =>
  questions.filter((question) => question.chapter_id === chapterId)

const decks = new WeakMap<CurriculumChapter, LessonCard[]>()

/** The cards of the active chapter; the same list as long as it stays active. */
export function activeDeck(state: LearningAppState): LessonCard[] {
  const chapter = getActiveChapter(state)
  if (!chapter) return []
  if (!decks.has(chapter)) decks.set(chapter, buildChapterStoryDeck(chapter))
  return decks.get(chapter)!
}

export const notebookQuestions = ({ curriculum }: LearningAppState) =>
  curriculum.app_info.upcoming_exam?.notebook_questions ?? []

/** A title without the note in brackets that may end it. */
export const shortTitle = (title: string) => title.split('(')[0]!.trim()
