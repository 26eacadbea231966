import { withoutComments } from '@/text/prompts/envelope'
import { cutAt, inOrder, remove, type Step, through } from '@/text/prompts/scan'
import { trLower } from '@/text/turkish'

const LONGEST_TOPIC = 55
const CUT_AT = 53
/** A cut further to the front than this would take a whole long word away. */
const EARLIEST_WORD_END = 20
const SHORTEST_HEADING = 4

/** What a notice says when nothing tells what it is about. */
export const untold = 'İstem'
export const isUntold = (text: string) => text === untold || /^istem$/i.test(text)

/** The first so many characters, without half an emoji at the end. */
export const beginningOf = (text: string, length: number) => text.slice(0, length).replace(/\p{Surrogate}$/u, '')

/** What an answer is about: the beginning of its prompt, else its own first heading. */
export function summarizePromptToTwoWords(promptText: string, responseText: string): string {
  const prompt = promptText.trim()
  return (!isUntold(prompt) && topicOfPrompt(prompt)) || headingOf(responseText) || untold
}

const inOneLine: Step = (text) => text.replace(/\s+/g, ' ')

const plainWords = inOrder([
  whatToComplete,
  withoutComments,
  (text) => cutAt(text, /📎\s*Ekli Dosyalar/i),
  remove({ opening: '```', ending: through('```') }),
  (text) => text.replace(/`[^`\n]*`/g, ''),
  (text) => text.replace(/\[([^[\]]*)\]\([^()]*\)/g, '$1'),
  (text) => text.replace(/https?:\/\/\S+/g, ''),
  (text) => text.replace(/^\d+[.)\-\s]+/, ''),
  inOneLine,
  withoutPreamble,
  withoutFillers,
])

/** A prompt that goes on after an interruption repeats the one that was interrupted. */
function whatToComplete(text: string): string {
  const request = [...text.matchAll(/tamamla:(\s+)(?=\S)/gi)].find(([, gap]) => gap!.includes('\n'))
  return request ? text.slice(request.index + request[0].length) : text
}

const preambles = [
  /^(?:bu hatayı birkaç kez aldım|kaldığın yerden tamamlaya bastım)[.,\s]*/,
  /^önceki (?:adım|talebime ek olarak).*?tamamla[.,:\s]*/,
]

const fillers =
  /^(?:lütfen|lutfen|tov[iı]n|merhaba|selam|artık|şimdi|bunu|şunu|bir de|ayrıca|sanırım)(?![\p{L}\p{N}_])[\s,]*/u

const lengthOf = (opening: RegExp, text: string) => opening.exec(trLower(text))?.[0].length ?? 0

function withoutPreamble(text: string): string {
  return text.slice(preambles.map((preamble) => lengthOf(preamble, text)).find(Boolean))
}

function withoutFillers(text: string): string {
  let rest = text
  const next = () => lengthOf(fillers, rest.slice(0, EARLIEST_WORD_END))
  for (let length = next(); length; length = next()) rest = rest.slice(length)
  return rest
}

function topicOfPrompt(prompt: string): string {
  const words = plainWords(prompt)
  const sentence = words.charAt(0).toLocaleUpperCase('tr') + words.slice(1)
  if (sentence.length <= LONGEST_TOPIC) return sentence
  const cut = beginningOf(sentence, CUT_AT)
  const wordEnd = cut.lastIndexOf(' ')
  return `${(wordEnd > EARLIEST_WORD_END ? cut.slice(0, wordEnd) : cut).trim()}…`
}

function headingOf(answer: string): string {
  const [, line = ''] = /^#{1,4}[^\S\n]+(.{1,1000})/m.exec(answer) ?? []
  const heading = line
    .replace(/[`*_~]/g, '')
    .replace(/^[^\p{L}\p{N}]+/u, '')
    .replace(/\([^)]*\)/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
  if (heading.length < SHORTEST_HEADING) return ''
  return heading.length > LONGEST_TOPIC ? `${beginningOf(heading, CUT_AT).trim()}…` : heading
}
