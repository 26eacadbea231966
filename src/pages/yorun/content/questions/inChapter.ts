/*
 * Stamps one subject and chapter onto each question in a list, returning new objects.
 */
import type { LessonQuestion } from '../records'

type Question = Omit<LessonQuestion, 'subject_id' | 'chapter_id'>

export const inChapter = (subject_id: string, chapter_id: string, questions: Question[]): LessonQuestion[] =>
  questions.map(({ id, ...question }) => ({ id, subject_id, chapter_id, ...question }))
