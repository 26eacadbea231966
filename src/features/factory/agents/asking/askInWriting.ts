import { h, markRaw, reactive } from 'vue'
import type { Workspace } from '@/workspace'
import WrittenAnswers from './WrittenAnswers.vue'

export interface WrittenQuestion {
  label: string
  /** What already stands in the field. */
  answer?: string
  isLong?: boolean
}

/** Asks for texts in one dialog. Answers them trimmed, or null when the owner would rather not. */
export async function askInWriting(
  { questions }: Pick<Workspace, 'questions'>,
  title: string,
  confirm: string,
  ...asked: WrittenQuestion[]
): Promise<string[] | null> {
  const fields = reactive(asked.map((question) => ({ answer: '', ...question })))
  const body = markRaw(() => h(WrittenAnswers, { fields, onDone: () => questions.answer(true) }))
  const isAnswered = await questions.ask({ title, confirm, body })
  return isAnswered ? fields.map(({ answer }) => answer.trim()) : null
}
