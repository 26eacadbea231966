import type { Attachment } from '@/wire/attachments'
import { untitled } from '@/wire/cards'
import type { ReplyTo } from '@/wire/prompts'
import { sanitizeUserPromptText } from '../prompts/envelope'
import { comment } from '../prompts/markers'
import { remove, searchIn, through } from '../prompts/scan'
import { trLower } from '../turkish'
import {
  actionVerbMap,
  conceptRules,
  genericSet,
  greetings,
  stopwordsTitle,
  type TopicRule,
  upperMap,
} from './titleRules'

const LONGEST_TITLE = 42
const connectives = new Set(['ve', 'ile', 'veya', 'için'])

/** A provisional title for a conversation that begins with this prompt. The prompt's sentence itself is never used. */
export function summarizePromptToTitle(
  prompt: string | null | undefined,
  replyTo: Pick<ReplyTo, 'snippet'> | null = null,
  attachments: Partial<Attachment>[] | null = [],
): string {
  const cleaned = cleanPromptForTitling(prompt)
  const isGeneric = isGenericTitleOrPrompt(cleaned)
  const topic = isGeneric ? null : titleFrom(conceptRules, trLower(cleaned))
  if (topic) return topic

  const [file] = attachments ?? []
  if (!cleaned && file) {
    if (file.is_image) return 'Görsel İncelemesi'
    return file.name ? `Belge Analizi (${file.name.slice(0, 18)})` : 'Belge İncelemesi'
  }
  const quotedTopic =
    isGeneric && replyTo?.snippet && titleFrom(conceptRules, trLower(cleanPromptForTitling(replyTo.snippet)))
  return quotedTopic || nounPhrase(cleaned)
}

/** Says nothing that could name a conversation. */
export function isGenericTitleOrPrompt(text: string | null | undefined): boolean {
  const words = trLower(text ?? '')
    .replace(/[^a-z0-9_\sçğıöşü]/g, '')
    .trim()
  return words === '' || genericSet.has(words)
}

const greeting = new RegExp(
  `^(?:${greetings
    .toSorted((one, other) => other.length - one.length)
    .map((words) => words.replaceAll(' ', '\\s+'))
    .join('|')})(?![\\p{L}\\p{N}])[\\s,.:;!?-]*`,
  'iu',
)

const listMarker = /^(?:(?:Madde|Adım|Soru|Görev)\s*\d+[:.]?|\(?\d+[.):-]+|[-*•–—])\s*/i

const removeCode = remove({ opening: /^[^\S\n]*```/m, ending: through('```') })

/** So many characters say what a prompt is about. */
const FIRST_PAGES = 100_000

/** The prompt as one line of plain sentences. */
export function cleanPromptForTitling(rawPrompt: string | null | undefined): string {
  const prompt = sanitizeUserPromptText(rawPrompt).slice(0, FIRST_PAGES)
  return removeCode(remove(comment)(prompt))
    .split('\n')
    .map((line) => line.trim().replace(listMarker, ''))
    .filter(Boolean)
    .join(' ')
    .trim()
    .replace(greeting, '')
    .trim()
}

interface CompiledRule {
  title: string
  groups: RegExp[]
}

const patternOf = (term: string | RegExp) => {
  if (term instanceof RegExp) return term.source
  const words = term.replace('…', '').replaceAll('~', '\\s*').replaceAll(' ', '\\s+')
  return `\\b${words}${term.endsWith('…') ? '' : '\\b'}`
}

const compiled = new Map<TopicRule[], CompiledRule[]>()

function compile(rules: TopicRule[]): CompiledRule[] {
  const known = compiled.get(rules)
  if (known) return known
  const result = rules.map(({ title, groups }) => ({
    title,
    groups: groups.map((terms) => new RegExp(terms.map(patternOf).join('|'))),
  }))
  compiled.set(rules, result)
  return result
}

/** The title of the first rule whose groups stand in the text, one behind the other. */
function titleFrom(rules: TopicRule[], low: string): string | null {
  const rule = compile(rules).find(({ groups }) => {
    let at = 0
    return groups.every((group) => {
      const found = searchIn(low, group)(at)
      at = found?.end ?? at
      return found !== null
    })
  })
  return rule?.title ?? null
}

function nounPhrase(cleaned: string): string {
  const action = titleFrom(actionVerbMap, trLower(cleaned))
  const [first, second] = nounsOf(cleaned)
  let phrase = 'Proje Sohbeti'
  if (first && second) phrase = `${first} ve ${second} ${action ?? ''}`
  else if (first) phrase = `${first} ${action ?? 'İncelemesi'}`
  const title = trTitlePhrase(phrase)
  return trTitlePhrase(title.length > LONGEST_TITLE ? title.slice(0, 40).replace(/\s+\S*$/, '') : title)
}

/** The first two words that can name something. */
function nounsOf(cleaned: string): string[] {
  const nouns: string[] = []
  const seen = new Set<string>()
  for (const [token] of cleaned.matchAll(/[A-Za-zçğıöşüÇĞİÖŞÜ0-9#+._-]+/g)) {
    const word = trLower(token)
    if (word.length <= 1 || /^\d+$/.test(word) || stopwordsTitle.has(word) || seen.has(word)) continue
    seen.add(word)
    if (titleFrom(actionVerbMap, word)) continue
    const noun = stemTurkishNoun(token.slice(0, LONGEST_TITLE))
    if (noun && !stopwordsTitle.has(trLower(noun))) nouns.push(noun)
    if (nouns.length === 2) break
  }
  return nouns
}

const fixedForm = (word: string): string | undefined =>
  [word.toLowerCase(), trLower(word)]
    .map((key) => (Object.hasOwn(upperMap, key) ? upperMap[key] : undefined))
    .find(Boolean)

/** One word as it stands in a title. */
export function trTitleWord(word: string): string {
  const bare = word?.replace(/^[.,;:!?"'()[\]{}\-–—]+/, '').replace(/[.,;:!?"'()[\]{}\-–—]+$/, '')
  if (!bare) return word
  const fixed = fixedForm(bare)
  if (fixed) return fixed
  const low = trLower(bare)
  if (connectives.has(low)) return low
  const [initial = ''] = bare
  const capital = initial === 'i' ? 'İ' : initial === 'ı' ? 'I' : initial.toUpperCase()
  return capital + trLower(bare.slice(initial.length))
}

export function trTitlePhrase(phrase: string): string {
  const words = phrase.split(/\s+/).filter(Boolean)
  while (words.length && connectives.has(trLower(words.at(-1)!))) words.pop()
  if (!words.length) return untitled
  return words
    .map(trTitleWord)
    .join(' ')
    .replace(/[\s,.:;!?-]+$/, '')
    .trim()
}

const locative = 'ında|inde|unda|ünde|ından|inden|undan|ünden'
const accusative = 'ını|ini|unu|ünü'
const dative = 'ına|ine|una|üne'

/** Each ending goes at most once, in this order. */
const endings = [
  `(?:lar|ler)(?:${accusative}|${dative}|${locative}|ın|in|un|ün)`,
  'ları|lerı',
  `s(?:${accusative}|${dative}|${locative})`,
  `${accusative}|${locative}`,
  dative,
  'n[ıiuü]n',
  '[ıiuü]n[ıiuü]z',
].map((ending) => new RegExp(`(?:${ending})$`))

const usualForms = { kullanım: 'Kullanımı', çözüm: 'Çözümleri', repo: 'Repoları' }

/** A noun without its endings, as it stands in a title. */
export function stemTurkishNoun(word: string): string {
  const fixed = fixedForm(word)
  if (fixed) return fixed
  const stem = endings.reduce((rest, ending) => rest.replace(ending, ''), trLower(word))
  const usual = Object.entries(usualForms).find(([end]) => stem.endsWith(end))
  return usual ? usual[1] : trTitleWord(stem)
}
