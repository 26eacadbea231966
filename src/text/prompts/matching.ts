import {
  attachmentNote,
  blockOf,
  type BlockName,
  comment,
  continuityNote,
  earlierChat,
  endOf,
  exactEndOf,
  guardDirective,
  ifMarked,
  personaBannerStart,
  runtimeBlocks,
  runtimeTag,
  startOf,
  unwrapRequest,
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
  toTheEnd,
} from './scan'

export const behindEndOf =
  (name: BlockName): Step =>
  (text) =>
    behindFirst(text, exactEndOf(name))

export const removeBlocksOf = (name: BlockName): Step[] => [remove(blockOf(name)), (text) => cutAt(text, startOf(name))]

/** The server never wrote these markers with other blanks than these. */
export const removeContextBlocks: Step[] = [
  remove({
    opening: /<!-- TOVIN_CONTEXT_PREFIX_START -->/i,
    ending: through(/<!-- TOVIN_CONTEXT_PREFIX_END -->/i),
  }),
  (text) => cutAt(text, /<!-- TOVIN_CONTEXT_PREFIX_START -->/i),
]

/** The note that closes an attachment list ends on the line on which it begins. */
const closingNote: Ending = (text) => {
  const begins = searchIn(text, /\(Yukarıdaki dosya/i)
  const ends = searchIn(text, /inceleyebilirsin\.?\)/i)
  const lineEnd = lineEndsIn(text)
  return (from) => {
    for (let note = begins(from); note; note = begins(note.end)) {
      const end = ends(note.end)
      if (!end) return null
      if (end.start < lineEnd(note.end)) return end.end
    }
    return null
  }
}

/** Line breaks apart: splitting at one character is much faster than replacing it half a million times. */
const withSingleBlanks = (text: string) =>
  text
    .replace(/\s{2,}/g, ' ')
    .split('\n')
    .join(' ')
    .replace(/[^\S ]/g, ' ')

/** What every comparison of prompts takes away behind the marked blocks. */
export const commonSteps: Step[] = [
  ifMarked([behindEndOf('TOVIN_REPLY_CONTEXT'), ...removeBlocksOf('TOVIN_REPLY_CONTEXT')]),
  remove(earlierChat),
  remove(guardDirective),
  remove({ opening: /\[Bu (?:ek talep|istem) /, ending: through(/ istinaden yazılmıştır\.?\]/) }),
  remove({ opening: /<!--\s*TOVIN_REPLY_TO:\s*(?=\{)/, ending: through(/\}\s*-->/) }),
  remove({ opening: /<!--\s*TOVIN_ATTACHMENTS:\s*(?=\[)/, ending: through(/\]\s*-->/) }),
  remove({ opening: new RegExp(attachmentNote, 'i'), ending: either(closingNote, toTheEnd) }),
  remove(comment),
  (text) => text.replace(runtimeTag, ''),
  (text) =>
    text.replace(
      /^(?:Kullanıcı İsteminde Güncelleme Yaptı:|Önceki talebime ek olarak[^:\n]*:|ÖNEMLİ TALİMAT:[^:\n]*:)/i,
      '',
    ),
  remove(continuityNote),
  removeLeading({
    opening: /^Önceki adım (?:sistem kesintisi|kesintiye uğradı)/i,
    ending: through(/tamamla:/i),
  }),
  (text) => withSingleBlanks(text).toLowerCase(),
]

const normalize = remembered(
  inOrder([
    unwrapRequest,
    ...runtimeBlocks.map(remove),
    ifMarked([
      ...removeBlocksOf('TOVIN_AUTONOMOUS_SLASH_COMMAND'),
      ...removeBlocksOf('TOVIN_AUTO_RAG_CONTEXT'),
      behindEndOf('TOVIN_AUTONOMOUS_PERSONA'),
      ...removeBlocksOf('TOVIN_AUTONOMOUS_PERSONA'),
      remove({ opening: personaBannerStart, ending: through(endOf('TOVIN_AUTONOMOUS_PERSONA')) }),
      behindEndOf('TOVIN_CONTEXT_PREFIX'),
      ...removeContextBlocks,
    ]),
    ...commonSteps,
  ]),
)

/**
 * A prompt in the form in which cards, queue entries and events are compared: without what the server wrote around
 * it, in small letters, with single blanks. Never shown, never stored.
 */
export const normalizePromptMatch = (text: string | null | undefined): string => normalize(String(text ?? ''))

const LONG_ENOUGH_TO_CONTAIN = 25

/** Two normalised prompts are the same one: equal, or long enough for one to be a part of the other. */
export function promptsMatch(one: string, other: string): boolean {
  if (one === other) return one !== ''
  const areLong = one.length >= LONG_ENOUGH_TO_CONTAIN && other.length >= LONG_ENOUGH_TO_CONTAIN
  return areLong && (one.includes(other) || other.includes(one))
}
