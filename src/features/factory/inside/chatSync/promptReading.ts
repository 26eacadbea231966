import { goesOn } from '@/text/factory/answers'
import { folded } from '@/text/folded'
import { sanitizeUserPromptText } from '@/text/prompts/envelope'
import { extractTaskCardMetaFromText } from '@/text/prompts/taskCard'
import type { FactoryTask } from '@/wire/factory'
import { revisedTaskIn } from '../approvals/revisionPrompt'

/** What a prompt says about the tasks of the line, by their codes. */
export interface PromptReading {
  starts: Set<string>
  approves: Set<string>
  revises: Set<string>
  /** It was generated, to have a task done. */
  isOrder?: boolean
  /** It was written by the approval desk: the task is open again. */
  isSentBack?: boolean
  /** It takes up an answer that broke off. */
  goesOn?: boolean
}

/** A shorter title would be found in prompts that mean something else. */
const SHORTEST_TITLE = 9

const masterPromptSign = '📌 BAŞLANGIÇ ADIMI:'

/** Whole words only: "onaylamıyorum" begins like a yes and is a no. */
const yes = '(?:onayla|onaylıyorum|onayladım|onaylandı)(?!\\p{L})(?!\\s+(?:mı|değil)(?!\\p{L}))'
const code = '(?<![\\d.])(\\d+\\.\\d+)'
const approvals = new RegExp(`${code} ${yes}`, 'gu')
/** "1.2 revize edildi mi?" asks about changes and "Görev 1.2 düzelttim" tells of them: neither wishes for any. */
const told = [
  '(?:revize e[dt]|düzelt)(?:il)?(?:[dt]i(?!r)|miş|iyor|ecek mi)',
  '(?:revizyon|düzeltme)\\p{L}* (?:bitti|yapıldı|tamamlandı|hazır mı)',
].join('|')
const revisions = new RegExp(`${code} (?!${told})(?:revize|revizyon)|görev ${code} (?!${told})düzelt`, 'gu')
const mentions = /\[(\d+\.\d+)\]|Görev (\d+\.\d+)(?!\d)/g

const codesIn = (text: string, phrase: RegExp) =>
  new Set([...text.matchAll(phrase)].map(([, first, second]) => first ?? second!))

export type ReadPrompt = (text: string) => PromptReading

/** Reads each prompt once, however often the transcript is gone through. */
export function createPromptReader(tasks: FactoryTask[]): ReadPrompt {
  const titles = tasks
    .map((task) => ({ code: task.code, title: folded(task.title.trim()) }))
    .filter(({ title }) => title.length >= SHORTEST_TITLE)
  const readings = new Map<string, PromptReading>()

  return function readPrompt(raw) {
    const reading = readings.get(raw) ?? read(sanitizeUserPromptText(raw))
    readings.set(raw, reading)
    return reading
  }

  /** A generated prompt names many tasks, and starts only one. What a user typed starts all that it names. */
  function read(text: string): PromptReading {
    const revised = revisedTaskIn(text)
    if (revised) return { starts: new Set(), approves: new Set(), revises: new Set([revised]), isSentBack: true }
    const card = text.includes(masterPromptSign) ? extractTaskCardMetaFromText(text) : null
    const typed = (card ? card.userText : text).toLowerCase()
    const isStart = (task: FactoryTask) => task.code === card?.taskCode && task.title === card.taskTitle
    return {
      starts: card ? new Set(tasks.filter(isStart).map((task) => task.code)) : tasksNamedIn(text),
      approves: codesIn(typed, approvals),
      revises: codesIn(typed, revisions),
      isOrder: card !== null,
      goesOn: goesOn(typed),
    }
  }

  function tasksNamedIn(text: string) {
    const codes = codesIn(text, mentions)
    const words = folded(text)
    for (const task of titles) if (words.includes(task.title)) codes.add(task.code)
    return codes
  }
}
