import { diffLines } from 'diff'
import type { DmsDocumentVersion } from '@/wire/factory'

export interface DiffLine {
  kind: 'same' | 'added' | 'removed'
  text: string
}

/** Line by line, what has changed from one version to the other. */
export function differencesOf(first: DmsDocumentVersion, shown: DmsDocumentVersion) {
  const lines = diffLines(ended(first.content), ended(shown.content)).flatMap(({ added, removed, value }) =>
    value
      .slice(0, -1)
      .split('\n')
      .map((text): DiffLine => ({ kind: added ? 'added' : removed ? 'removed' : 'same', text })),
  )
  const count = (kind: DiffLine['kind']) => lines.filter((line) => line.kind === kind).length
  return { lines, added: count('added'), removed: count('removed') }
}

/** A last line without its end would differ from the same line with one. */
const ended = (text: string) => (text === '' || text.endsWith('\n') ? text : `${text}\n`)
