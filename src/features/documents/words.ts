import { kindOf, type ViewedFile } from './viewedFile'

/** Their words come as Markdown, in which a backslash stands before each sign that is none of Markdown's. */
const madeReadable = /\.(?:[ct]sv|do[ct][mx]?|pdf|p(?:pt|ps|ot)[mx]?|xl[st][mx]?|zip)$/i
const escaped = /\\([!-/:-@[-`{-~])/g

/** What a document says to its reader, whichever signs it needed to be shown. */
export function wordsOf({ content, filename }: ViewedFile): string {
  const words = withoutFence(content)
  return words === content && madeReadable.test(filename) ? content.replace(escaped, '$1') : words
}

/** Whether nothing of it can be shown. Pages, films and the like show themselves. */
export function isEmpty(file: ViewedFile): boolean {
  const isRead = ['markdown', 'presentation'].includes(kindOf(file))
  return file.isBlank || (isRead && !file.slides.length && !wordsOf(file).trim())
}

/** Notes and code come as one block, whose fence is no part of the file. */
function withoutFence(content: string): string {
  const [opening = '', fence = ''] = /^(`{3,})(?!`)\S*\n/.exec(content) ?? []
  const text = content.slice(opening.length, -fence.length - 1)
  const isWhole = fence && content.length > opening.length + fence.length && content.endsWith(`\n${fence}`)
  return isWhole && !text.includes(fence) ? text : content
}
