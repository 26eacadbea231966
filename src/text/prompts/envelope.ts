import { safeHref } from '@/platform/addresses'
import type { Attachment } from '@/wire/attachments'
import type { ReplyTo } from '@/wire/prompts'
import {
  agenticBanner,
  attachmentNote,
  attachmentsComment,
  attachmentsMarker,
  blockNames,
  blockOf,
  comment,
  continuityNote,
  crmTag,
  documentTag,
  earlierChat,
  exactEndOf,
  guardDirective,
  ifMarked,
  personaBanner,
  ragSection,
  replyComment,
  replyMarker,
  runtimeBlocks,
  runtimeTag,
  startOf,
  subprojectDirective,
  unwrapRequest,
} from './markers'
import {
  behindFirst,
  cutAt,
  either,
  endOfLine,
  inOrder,
  lineEndsIn,
  type PieceKind,
  piecesOf,
  remembered,
  remove,
  removeLeading,
  searchIn,
  skip,
  type Span,
  type Step,
  through,
  toTheEnd,
  without,
} from './scan'

const noteEnd =
  /\(Yukarıdaki dosya, görsel, video veya otomatik açılmış ZIP klasörü içindeki dosyaları doğrudan `?view_file`? veya terminal araçlarıyla inceleyebilirsin\.?\)/i

/** The attachments of older prompts stand in the text as list items, each up to the next blank line. */
function removeAttachmentItems(text: string): string {
  const items = searchIn(text, /-\s*\[(?:Görsel|ZIP|Video|Ses|Belge)/i)
  const bracket = searchIn(text, ']')
  const blankLine = searchIn(text, /\n[^\S\n]*\n/)
  const spans: Span[] = []
  for (let item = items(0); item;) {
    const line = lineBreakBefore(text, item.start)
    const close = line === null ? null : bracket(item.end)
    // A link is the writer's own.
    const isFile = close && text[close.end] !== '('
    const end = isFile ? (blankLine(close.end)?.start ?? text.length) : item.end
    if (isFile) spans.push({ start: line!, end })
    item = items(end)
  }
  return without(text, spans)
}

/** The first line break of the white space that ends here; null when there is none in it. */
function lineBreakBefore(text: string, end: number): number | null {
  let first: number | null = null
  for (let at = end - 1; at >= 0 && /\s/.test(text[at]!); at--) if (text[at] === '\n') first = at
  return first
}

function* closingSentences(text: string): Generator<Span> {
  const sentences = searchIn(text, noteEnd)
  for (let found = sentences(0); found; found = sentences(found.end)) {
    let start = found.start
    while (start > 0 && /\s/.test(text[start - 1]!)) start--
    yield { start, end: found.end }
  }
}

/** A reply repeats the quoted message in the prompt; its reference says which words those are. */
function removeReplyReference(text: string): string {
  if (!text.includes(replyMarker)) return text
  const { context_text, full_text } = (replyReferenceIn(text) ?? {}) as ReplyTo & { full_text?: string }
  const quoted = String(context_text || full_text || '').trim()
  return cutAt(quoted ? text.replace(quoted, () => '') : text, replyMarker)
}

/** The quote has a block of its own: the same words elsewhere are the writer's. */
function removeReferenceBesideQuote(text: string): string {
  const [quote] = piecesOf(text, blockOf('TOVIN_REPLY_CONTEXT'))
  return quote ? text.slice(0, quote.end) + cutAt(text.slice(quote.end), replyMarker) : text
}

function quotedLinesEnd(text: string, from: number): number {
  let at = from
  for (;;) {
    const quote = skip(text, at, /\s/)
    if (text[quote] !== '>') return skip(text, at, /\n/)
    at = endOfLine(text, quote)
  }
}

export const replyBanner: PieceKind = {
  opening: /\[Bu (?:ek talep|istem) (?:önceki|Tovin'nın)/i,
  ending: (text) => {
    const last = searchIn(text, /istinaden yazılmıştır\.?\]/i)
    const lineEnd = lineEndsIn(text)
    return (from) => {
      const end = last(from)
      const isOnThisLine = end && end.start < lineEnd(from)
      return isOnThisLine ? quotedLinesEnd(text, end.end) : null
    }
  },
}

export const quoteHeader: PieceKind = {
  opening:
    /^[^\S\n]*>\s*\*\*(?:(?:Alıntılanan Yanıt\/İstem Bağlamı|İlişkili Konuşma & Reply Silsilesi)[^\n]*?\*\*:?|Önceki (?:İstem|Yanıt):\*\*)[^\S\n]*$/im,
  ending: (text) => (from) => {
    let at = from
    while (text[at] === '\n' && text[at + 1] === '>') at = endOfLine(text, at + 1)
    return at
  },
}

export function removeLeadingTags(tag: RegExp): Step {
  const next = new RegExp(tag.source, 'iy')
  return (text) => {
    let at = 0
    for (next.lastIndex = 0; next.test(text); next.lastIndex = at) at = skip(text, next.lastIndex, /\s/)
    return text.slice(at)
  }
}

/** Older prompts name their attachments in words. */
export const attachmentListings: Step[] = [
  remove({ opening: new RegExp(attachmentNote, 'i'), ending: either(through(noteEnd), toTheEnd) }),
  removeAttachmentItems,
  (text) => without(text, closingSentences(text)),
  (text) => text.replace(/^📎[^\S\n]*Ekli Dosya:[^\n]*\n?/gim, ''),
]

/** Each of these names one piece of the envelope. The order matters: later ones count on what the earlier ones left. */
const steps: Step[] = [
  unwrapRequest,
  ...runtimeBlocks.map(remove),
  (text) => text.replace(runtimeTag, ''),

  ifMarked([
    removeReferenceBesideQuote,
    ...blockNames.flatMap((name) => [
      remove(blockOf(name)),
      (text: string) => behindFirst(text, exactEndOf(name)),
      (text: string) => cutAt(text, startOf(name)),
    ]),
  ]),

  remove(personaBanner),
  remove(agenticBanner),
  removeLeading(ragSection),
  removeLeading(earlierChat),

  remove(guardDirective),
  remove(subprojectDirective),
  removeLeading({
    opening: /^Önceki adım (?:sistem kesintisi|kesintiye uğradı|sunucu yeniden başlatılması)/i,
    ending: through(/tamamla:/i),
  }),
  removeLeading({ opening: /^Servis yeniden başlatması/i, ending: through(/tamamla:/i) }),

  (text) => cutAt(text, attachmentsMarker),
  remove(attachmentsComment),
  (text) => cutAt(text, attachmentNote),
  ...attachmentListings,

  removeReplyReference,
  remove(replyComment),
  remove(replyBanner),
  remove(quoteHeader),
]
const withoutEnvelope = remembered(inOrder(steps))

const withoutSubject = inOrder([documentTag, crmTag].map(removeLeadingTags))

const sanitize = remembered(
  inOrder([
    withoutEnvelope,
    withoutSubject,
    (text) => text.replace(/^Kullanıcı İsteminde Güncelleme Yaptı:/i, ''),
    (text) => text.replace(/^Önceki talebime ek olarak[^:\n]*:/i, ''),
    (text) => text.replace(/^ÖNEMLİ TALİMAT:[^:\n]*:/i, ''),
    remove(continuityNote),
  ]),
)

/** What the user wrote, out of what the server stored. */
export const sanitizeUserPromptText = (rawText: string | null | undefined): string => sanitize(String(rawText ?? ''))

/** Whom or which document a prompt is about: the screen on which it was written has put that before the words. */
export function subjectOf(text: string): string {
  const whole = withoutEnvelope(text)
  return whole.slice(0, whole.length - withoutSubject(whole).length)
}

/** What the user wrote, and what about: the agent must know that, too. */
export const withSubject = (text: string) => subjectOf(text) + sanitizeUserPromptText(text)

/** The message that a stored prompt replies to, from the first reference in its text. */
export function replyReferenceIn(text: string | null | undefined): ReplyTo | null {
  const value = jsonOfFirst(String(text ?? ''), replyComment)
  return value && typeof value === 'object' ? (value as ReplyTo) : null
}

/** Without comments of the user's own, too: for lists, and to find a prompt again. */
export const withoutComments = (text: string | null | undefined) => remove(comment)(sanitizeUserPromptText(text)).trim()

/** Whatever the server has put around one of them. */
export const haveSameWords = (one: string | undefined, other: string | undefined) =>
  sanitizeUserPromptText(one) === sanitizeUserPromptText(other)

/** The attachments that a stored prompt names in its text. Addresses that lead anywhere unsafe are left out. */
export function attachmentsIn(text: string | null | undefined): Attachment[] {
  const stored = String(text ?? '')
  const list = jsonOfFirst(stored, attachmentsComment) ?? brokenAttachmentsIn(stored)
  if (!Array.isArray(list)) return []
  return list
    .filter((item): item is Attachment => Boolean(item) && typeof item === 'object')
    .map((item) => ({
      ...item,
      url: safeHref(item.url) ?? '',
      ...('thumb_url' in item && { thumb_url: safeHref(item.thumb_url) ?? null }),
      ...('previewUrl' in item && { previewUrl: safeHref(item.previewUrl) }),
    }))
}

/** A list that breaks among the entries of an archive still names the files up to that one. */
function brokenAttachmentsIn(text: string): unknown {
  const start = text.indexOf(attachmentsMarker)
  if (start < 0) return null
  const [list = ''] = text.slice(start + attachmentsMarker.length).split('-->', 1)
  const entries = list.indexOf('"extracted_files":')
  return entries < 0 ? null : parsed(`${list.slice(0, entries)}"extracted_files":[]}]`)
}

function jsonOfFirst(text: string, kind: PieceKind): unknown {
  const [first] = piecesOf(text, kind)
  return first ? parsed(text.slice(first.inner, text.lastIndexOf('-->', first.end))) : null
}

function parsed(json: string): unknown {
  try {
    return JSON.parse(json)
  } catch {
    return null
  }
}
