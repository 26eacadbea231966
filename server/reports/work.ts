import type { ChatMessage } from '../../src/wire/conversations.ts'
import { wordsOf } from '../chat/envelope.ts'

/** What a prompt asked for: something new, a repair, the same once more because it had not come out right, or to know. */
export type Aim = 'new' | 'fix' | 'redo' | 'know'

/** A prompt that was answered. */
export interface Task {
  /** The turn's. The answer of a sub-task stands in two conversations. */
  id?: string
  /** Epoch seconds. */
  at: number
  project_id: string
  topic: string
  aim: Aim
  /** How long the agent worked on it. */
  seconds: number
  tool_calls: number
  tokens: number
}

export interface Commit {
  at: number
  project_id: string
  aim: 'new' | 'fix'
  files: string[]
}

export interface Work {
  tasks: Task[]
  commits: Commit[]
}

const marks: [Aim, RegExp][] = [
  ['redo', /olmadı|olmamış|yine |tekrar|düzelt|yanlış/],
  ['fix', /hata|bozuk|çalışmıyor|onar|yama|\bfix\b|\bbug\b/],
  ['new', /ekle|yap|oluştur|kur|yaz|hazırla|tasarla|yeni|çıkar|geliştir|ekran/],
]

/** Reads out of the words what a prompt asks for. */
export function aimOf(prompt: string): Aim {
  const text = prompt.toLocaleLowerCase('tr')
  return marks.find(([, mark]) => mark.test(text))?.[0] ?? 'know'
}

/** The tasks of a conversation: each answer that came to an end, with the prompt before it. */
export function tasksIn(messages: ChatMessage[], project_id: string, topic: string): Task[] {
  let prompt = ''
  return messages.flatMap((message) => {
    if (message.sender === 'user') prompt = wordsOf(message.text)
    const at = Date.parse(message.finished_at_iso ?? '') / 1000
    if (message.sender !== 'tovin' || message.isStreaming || !at) return []
    const { db_task_id: id, duration = 0, toolCalls = [], tokens } = message
    const facts = { seconds: duration, tool_calls: toolCalls.length, tokens: tokens?.net ?? tokens?.total ?? 0 }
    return [{ id, at, project_id, topic, aim: aimOf(prompt), ...facts }]
  })
}
