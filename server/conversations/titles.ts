import type { Attachment } from '../../src/wire/attachments.ts'
import { wordsOf } from '../chat/envelope.ts'

export const untitled = 'Yeni Sohbet'
const longest = 48
/** A prompt may be one line of megabytes. What makes a title of it need not see more. */
const mostRead = 1000
/** No disk has longer ones. */
const longestFileName = 255

/** The name that all parts of a topic share: without "(Güncel)" and without the number of the part. */
export function topicOf(title: string): string {
  const current = title.replace(/\s*\(güncel\)\s*$/i, '')
  return current.replace(/\s*#\d+(\s*\([^)]*\))?\s*$/, '').trim() || untitled
}

/** A title made of the first words of a prompt, else of the first file that came with it. */
export function titleFor(prompt: string, attachments: Attachment[]): string {
  const words = wordsOf(prompt)
    .replace(/^(\s*\[[^\]]*\])+/, '')
    .trim()
  const line = words
    .split('\n', 1)[0]!
    .slice(0, mostRead)
    .replace(/\s+/g, ' ')
    .replace(/[\s.,;:!]+$/, '')
  if (!line) return (attachments[0]?.name || untitled).slice(0, longestFileName)
  const title = line.length > longest ? `${line.slice(0, longest).replace(/\s+\S*$/, '')}…` : line
  return title.charAt(0).toLocaleUpperCase('tr') + title.slice(1)
}
