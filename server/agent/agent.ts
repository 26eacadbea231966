import type { PromptDirective } from '../../src/wire/prompts.ts'
import { addition, otherwise, scripts } from './scripts.ts'
import type { Step } from './stage.ts'

export interface Script {
  /** Any of these words or phrases in a prompt chooses the script. */
  words: string[]
  steps: Step[]
  directives?: PromptDirective[]
  /** While another answer runs in the conversation, such a prompt does not wait for it. */
  worksBeside?: boolean
}

const wordsOf = (text: string) =>
  ` ${
    text
      .toLocaleLowerCase('tr')
      .match(/[\p{L}\p{N}]+/gu)
      ?.join(' ') ?? ''
  } `

export function chooseScript(prompt: string): Script {
  const words = wordsOf(prompt)
  return scripts.find((script) => script.words.some((word) => words.includes(` ${word} `))) ?? otherwise
}

/** A copy to be used up, with the prompt's own words where the script quotes them. */
function rehearse(steps: Step[], prompt: string): Step[] {
  const quote = prompt.trim().split('\n').join('\n> ')
  return steps.map((step) => ('say' in step ? { say: step.say.replaceAll('{istem}', () => quote) } : { ...step }))
}

const openings = ['Bir kez daha baktım.', 'Yeniden ele aldım.', 'Bu kez baştan sona gözden geçirdim.']

/** Nobody says the same thing in the same words again; a page would take it for a piece that came twice. */
export function inNewWords(steps: Step[], earlierAnswers: string[]): Step[] {
  const first = steps.findIndex((step) => 'say' in step)
  if (first < 0) return steps
  const { say } = steps[first] as { say: string }
  const times = earlierAnswers.filter((answer) => answer.includes(say.slice(0, 60))).length
  const opening = openings[times - 1] ?? `Bunu ${times + 1}. kez ele aldım.`
  return times ? steps.with(first, { say: `${opening}\n\n${say}` }) : steps
}

/** What a prompt sets going. */
export function workFor(prompt: string) {
  const { steps, directives = [] } = chooseScript(prompt)
  return { steps: rehearse(steps, prompt), directives }
}

/** What the agent does about words that reach it while it works. */
export const stepsForAddition = (prompt: string) => rehearse(addition, prompt)
