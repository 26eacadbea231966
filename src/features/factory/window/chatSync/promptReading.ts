import { sanitizeUserPromptText } from '@/text/envelope'
import { extractTaskCardMetaFromText } from '@/text/taskCard'
import type { FactoryTask } from '@/wire/factory'
import { revisedTaskIn } from '../approvals/revisionPrompt'

/** What a prompt says about the tasks of the line, by their codes. */
export interface PromptReading {
  starts: Set<string>
  approves: Set<string>
  revises: Set<string>
  /** It was written by the approval desk: the task is open again. */
  isSentBack?: boolean
  /** It takes up an answer that broke off. */
  goesOn?: boolean
}

const SHORTEST_TITLE = 9

const continuation = /^\s*devam(?!\p{L})|kaldığın yerden/iu

const masterPromptSign = '📌 BAŞLANGIÇ ADIMI:'

/** Whole words only: "onaylamıyorum" begins like a yes and is a no. */
const approval = '(?:onayla|onaylıyorum|onayladım|onaylandı)(?!\\p{L})(?!\\s+(?:mı|değil)(?!\\p{L}))'
const revision = '(?:revize|revizyon)'
const code = '(?<![\\d.])(\\d+\\.\\d+)'
const approvals = new RegExp(`${code} ${approval}`, 'gu')
const revisions = new RegExp(`${code} ${revision}|görev ${code} düzelt`, 'gu')

const codesIn = (text: string, phrase: RegExp) => new Set([...text.matchAll(phrase)].flatMap(([, ...codes]) => codes))

/** A generated prompt names many tasks, and starts only one. What a user typed starts all that it names. */
export function readPrompt(raw: string, tasks: FactoryTask[]): PromptReading {
  const text = sanitizeUserPromptText(raw)
  const revised = revisedTaskIn(text)
  if (revised) return { starts: new Set(), approves: new Set(), revises: new Set([revised]), isSentBack: true }
  const card = extractTaskCardMetaFromText(text)
  const isGenerated = card !== null && text.includes(masterPromptSign)
  const typed = (isGenerated ? card.userText : text).toLowerCase()
  const started = isGenerated
    ? tasks.filter((task) => task.code === card.taskCode && task.title === card.taskTitle)
    : tasks.filter((task) => names(text, typed, task))
  return {
    starts: new Set(started.map((task) => task.code)),
    approves: codesIn(typed, approvals),
    revises: codesIn(typed, revisions),
    goesOn: continuation.test(typed),
  }
}

function names(text: string, lowerCase: string, task: FactoryTask) {
  const title = task.title.trim().toLowerCase()
  return (
    text.includes(`[${task.code}]`) ||
    new RegExp(`Görev ${task.code.replace('.', '\\.')}(?!\\d)`).test(text) ||
    (title.length >= SHORTEST_TITLE && lowerCase.includes(title))
  )
}
