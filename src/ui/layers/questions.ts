import { shallowRef, type Component, type Ref } from 'vue'

/** A question must be gone before the next one comes: a second tap on "yes" would answer that one too. */
const NEXT_AFTER_MS = 300

export interface Question {
  title: string
  text?: string
  /** The words or the name of what it is about. */
  quote?: string
  /** What the button says that answers yes; best the deed itself: "Sil". */
  confirm: string
  /** What the other one says. An empty text leaves it out: there is nothing to decide. */
  cancel?: string
  /** Something is lost, stopped, sent or spent by a yes: the keyboard begins at the other button. */
  isDangerous?: boolean
  /** Stands below the text, for what more than a yes answers: it keeps what is entered there. */
  body?: Component
}

/** Asks the owner before something is done. Each page shows it in one `QuestionDialog`. */
export interface Questions {
  /** The question on show. */
  question: Readonly<Ref<Question | null>>
  /** True after a yes. Whatever else closes the question is a no; a second question waits for its turn. */
  ask(question: Question): Promise<boolean>
  /** For the dialog. */
  answer(isYes: boolean): void
}

export function createQuestions(): Questions {
  const question = shallowRef<Question | null>(null)
  let settle: ((isYes: boolean) => void) | undefined
  let previous: Promise<unknown> = Promise.resolve()

  const show = (next: Question) =>
    new Promise<boolean>((resolve) => {
      question.value = next
      settle = resolve
    })

  return {
    question,
    ask(next) {
      const answered = previous.then(() => show(next))
      previous = answered.then(() => new Promise((resolve) => setTimeout(resolve, NEXT_AFTER_MS)))
      return answered
    },
    answer(isYes) {
      question.value = null
      settle?.(isYes)
    },
  }
}
