import type { Sender } from '@/wire/prompts'
import { attachmentListings, quoteHeader, removeLeadingTags, replyBanner } from './envelope'
import {
  attachmentsComment,
  blockOf,
  comment,
  continuityNote,
  crmTag,
  documentTag,
  endOf,
  exactEndOf,
  guardDirective,
  personaBanner,
  ragSection,
  replyComment,
  runtimeBlocks,
  runtimeTag,
  startOf,
} from './markers'
import {
  behindFirst,
  cutAt,
  either,
  type Ending,
  inOrder,
  lineEndsIn,
  remembered,
  remove,
  removeLeading,
  searchIn,
  type Step,
  through,
} from './scan'

const SNIPPET_LENGTH = 90

/** Some messages were stored as JSON, as a text or as a record that holds one. */
function unwrapJson(text: string): string {
  const isJson = (text.startsWith('{') && text.endsWith('}')) || (text.startsWith('"') && text.endsWith('"'))
  if (!isJson) return text
  try {
    const value = JSON.parse(text)
    if (typeof value === 'string') return value
    const { context_text, full_text, text: own, content, snippet } = value ?? {}
    return String(context_text || full_text || own || content || snippet || text)
  } catch {
    return text
  }
}

function unfoldEscapes(text: string): string {
  if (!/\\[ntr"]/.test(text)) return text
  return text
    .replaceAll('\\r\\n', '\n')
    .replaceAll('\\n', '\n')
    .replaceAll('\\r', '')
    .replaceAll('\\t', '  ')
    .replaceAll('\\"', '"')
    .replaceAll('\\\\', '\\')
}

const onThisLine =
  (mark: string): Ending =>
  (text) => {
    const marks = searchIn(text, mark)
    const lineEnd = lineEndsIn(text)
    return (from) => {
      const found = marks(from)
      return found && found.start < lineEnd(from) ? found.end : null
    }
  }

const truncationMarks: Step[] = [
  remove({ opening: /<truncated\s/i, ending: through('>') }),
  remove({ opening: /\[truncated\s/i, ending: through(']') }),
  remove({ opening: /(?:\.\.\.|…)\s*\[truncated/i, ending: onThisLine(']') }),
  remove({ opening: /\(truncated\s/i, ending: through(')') }),
]

const personaEnd = exactEndOf('TOVIN_AUTONOMOUS_PERSONA')

const terminalBanner = /^⚙\uFE0F? ?\*Terminal üzerinden yürütülen araç çağrıları ve komutlar tamamlandı\.\*\s*/gim
const finishedBanner = /^✅ ?\*İşlem terminalde tamamlandı\.\*\s*/gim

/** A message without the lines that only say that its tools are done. */
export const withoutTerminalBanners: Step = (text) =>
  text.replace(terminalBanner, '').replace(finishedBanner, '').trim()

const clean = remembered(
  inOrder([
    unwrapJson,
    unfoldEscapes,
    ...truncationMarks,
    ...runtimeBlocks.map(remove),
    (text) => text.replace(runtimeTag, ''),

    (text) => behindFirst(text, personaEnd),
    remove(blockOf('TOVIN_AUTONOMOUS_PERSONA')),
    (text) => cutAt(text, startOf('TOVIN_AUTONOMOUS_PERSONA')),
    remove({ ...personaBanner, ending: either(through(endOf('TOVIN_AUTONOMOUS_PERSONA')), personaBanner.ending) }),

    remove(blockOf('TOVIN_AUTO_RAG_CONTEXT')),
    (text) => cutAt(text, startOf('TOVIN_AUTO_RAG_CONTEXT')),
    remove(blockOf('TOVIN_AUTONOMOUS_SLASH_COMMAND')),
    removeLeading(ragSection),
    removeLeadingTags(documentTag),
    removeLeadingTags(crmTag),

    remove(blockOf('TOVIN_REPLY_CONTEXT')),
    remove(replyComment),
    remove(blockOf('TOVIN_CONTEXT_PREFIX')),
    remove(attachmentsComment),
    remove(comment),
    remove(replyBanner),
    remove(quoteHeader),
    ...attachmentListings,

    remove(guardDirective),
    remove(continuityNote),
    (text) => text.replace(/^Kullanıcı İsteminde Güncelleme Yaptı:\s*/gim, ''),
    (text) => text.replace(/^(?:Önceki talebime ek olarak|ÖNEMLİ TALİMAT:)[^:\n]*:\s*/gim, ''),
    removeLeading({
      opening: /^Önceki adım (?:sistem kesintisi|kesintiye uğradı|sunucu yeniden başlatılması)/i,
      ending: through(/tamamla:/i),
    }),
    withoutTerminalBanners,
    (text) => text.replace(/\n{3,}/g, '\n\n'),
  ]),
)

/**
 * What a person wrote or read of a message, to be quoted and to be found again by. Unlike the text on the card it is
 * not cut where a marker stands: only the machine's own pieces leave it.
 */
export const cleanReplyContextText = (raw: string | null | undefined, _sender: Sender = 'tovin'): string =>
  clean(String(raw ?? ''))

/** One line that says which message is meant. */
export function makeReplySnippet(cleanText: string | null | undefined, defaultLabel = 'Mesaj'): string {
  const line = (cleanText ?? '')
    .replace(/^#+ /gm, '')
    .replace(/^> /gm, '')
    .replace(/[*_`~]/g, '')
    .replace(/\s+/g, ' ')
    .trim()
  return shortened(line, SNIPPET_LENGTH) || defaultLabel
}

export const shortened = (text: string, length: number) => (text.length > length ? `${text.slice(0, length)}...` : text)
