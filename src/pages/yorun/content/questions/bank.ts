import type { LessonQuestion } from '../records'
import { archaicQuestions } from './archaic'
import { colonyQuestions, laterColonyQuestions } from './colonies'
import { dorianQuestions, laterDorianQuestions } from './dorians'
import { godQuestions, laterGodQuestions } from './gods'
import { otherSubjectQuestions } from './otherSubjects'
import { reviewQuestions } from './review'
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
