import type { LessonQuestion } from '../records'
import { colonyQuestions, laterColonyQuestions } from './colonies'
import { dorianQuestions, laterDorianQuestions } from './dorians'
import { godQuestions, laterGodQuestions } from './gods'
import { archaicQuestions, otherSubjectQuestions, reviewQuestions } from './otherChapters'
import { laterWritingQuestions, writingQuestions } from './writing'

/** The order is that in which the questions came: what is added later stands at the end. */
export const INITIAL_QUESTIONS: LessonQuestion[] = [
  ...dorianQuestions,
  ...colonyQuestions,
  ...godQuestions,
  ...writingQuestions,
  ...reviewQuestions,
  ...archaicQuestions,
  ...otherSubjectQuestions,
  ...laterDorianQuestions,
  ...laterColonyQuestions,
  ...laterGodQuestions,
  ...laterWritingQuestions,
]
