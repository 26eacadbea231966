/** Many cells ask the same. */
export function remembered<Question, Answer>(answerTo: (question: Question) => Answer) {
  const answers = new Map<Question, Answer>()
  return (question: Question): Answer => {
    if (!answers.has(question)) answers.set(question, answerTo(question))
    return answers.get(question)!
  }
}
