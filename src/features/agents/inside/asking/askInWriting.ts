import { h, markRaw, reactive } from 'vue'
import { createDrafts } from '@/ui/fields/drafts'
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

/**
 * Asks for texts in one dialog. Answers them trimmed, or null when the owner would rather not, or leaves the first one
 * empty. What he has written waits for him until he answers: a step back closes a dialog, too.
 */
export async function askInWriting(
  { insideOf, questions }: Pick<Workspace, 'insideOf' | 'questions'>,
  title: string,
  confirm: string,
  ...asked: WrittenQuestion[]
): Promise<string[] | null> {
  const drafts = insideOf(createDrafts)
  const subjects = asked.map((_, at) => `answer ${at} ${JSON.stringify(asked)}`)
  const fields = reactive(
    asked.map((question, at) => ({
      ...question,
      answer: drafts.field(
        () => subjects[at]!,
        () => question.answer ?? '',
      ),
    })),
  )
  const body = markRaw(() => h(WrittenAnswers, { fields, onDone: () => questions.answer(true) }))
  const isAnswered = await questions.ask({ title, confirm, body })
  const answers = fields.map(({ answer }) => answer.trim())
  if (!isAnswered) return null
  drafts.forget(subjects[0]!)
  if (!answers[0]) return null
  subjects.forEach(drafts.forget)
  return answers
}
