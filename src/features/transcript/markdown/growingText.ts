import type { Token } from 'markdown-it'
import type { Markdown } from './createMarkdown'

/** What a text's latest change did to its HTML. */
export interface Growth {
  /** Nothing that was rendered before holds any longer. */
  isNew: boolean
  /** HTML that follows what was finished before, and will not change while the text grows. */
  finished: string
  /** HTML of the open end, in place of the one before. */
  open: string
}

export type GrowingText = (text: string) => Growth

/**
 * Renders a text that is still being written: each block once when it is complete, and only the last one again with
 * every change. So the end of a long answer costs no more than its beginning. All pieces together are the same HTML as
 * that of the whole text.
 */
export function createGrowingText(md: Markdown): GrowingText {
  let finishedText = ''

  function grow(text: string): Growth {
    const isNew = !finishedText || !text.startsWith(finishedText)
    if (isNew) finishedText = ''
    const rest = text.slice(finishedText.length)
    const known: { references?: Record<string, { title: string; href: string }> } = {}
    const tokens = md.parse(rest, known)
    // An address defined on a line of its own may be used anywhere, also far before it.
    if (known.references) {
      if (!isNew) return startAnew(text)
      return { isNew, finished: '', open: md.renderer.render(tokens, md.options, known) }
    }
    const { count, line } = completeBlocks(tokens, rest)
    finishedText += rest.slice(0, startOfLine(rest, line))
    const render = (some: Token[]) => md.renderer.render(some, md.options, known)
    return { isNew, finished: render(tokens.slice(0, count)), open: render(tokens.slice(count)) }
  }

  function startAnew(text: string): Growth {
    finishedText = ''
    return grow(text)
  }

  return grow
}

/**
 * The tokens of all blocks but the last, and the line on which that one begins. A line without its end says nothing
 * yet: "***" may become a rule or a word in bold print.
 */
function completeBlocks(tokens: Token[], text: string): { count: number; line: number } {
  const lastLine = countLines(text)
  const count = tokens.findLastIndex(
    ({ level, nesting, map }) => level === 0 && nesting >= 0 && map && map[0] < lastLine,
  )
  return count > 0 ? { count, line: tokens[count]!.map![0] } : { count: 0, line: 0 }
}

const countLines = (text: string) => text.match(/\r\n?|\n/g)?.length ?? 0

function startOfLine(text: string, line: number): number {
  const breaks = /\r\n?|\n/g
  for (let passed = 0; passed < line; passed++) breaks.exec(text)
  return breaks.lastIndex
}
