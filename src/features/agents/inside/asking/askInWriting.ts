import { h, markRaw, reactive } from 'vue'
import type { Workspace } from '@/workspace'
import WrittenAnswers from './WrittenAnswers.vue'

export interface WrittenQuestion {
  label: string
  /** What already stands in the field. */
  answer?: string
  isLong?: boolean
  /** What it is asked about, where the label does not say it: words that were written about something else stay there. */
  about?: string
}

type Fields = { label: string; answer: string; isLong?: boolean }[]

/** What was written for questions that nobody has answered yet: a step back closes a dialog, too. */
const createUnanswered = () => new Map<string, Fields>()

/** Asks for texts in one dialog. Answers them trimmed, or null when the owner would rather not. */
export async function askInWriting(
  { insideOf, questions }: Pick<Workspace, 'insideOf' | 'questions'>,
  title: string,
  confirm: string,
  ...asked: WrittenQuestion[]
): Promise<string[] | null> {
  const unanswered = insideOf(createUnanswered)
  const key = JSON.stringify(asked)
  const fields: Fields = unanswered.get(key) ?? reactive(asked.map((question) => ({ answer: '', ...question })))
  unanswered.set(key, fields)
  const body = markRaw(() => h(WrittenAnswers, { fields, onDone: () => questions.answer(true) }))
  const isAnswered = await questions.ask({ title, confirm, body })
  if (isAnswered) unanswered.delete(key)
  return isAnswered ? fields.map(({ answer }) => answer.trim()) : null
}
