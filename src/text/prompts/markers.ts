import {
  before,
  behindFirst,
  endOfLine,
  type Ending,
  inOrder,
  type Step,
  type PieceKind,
  lineEndsIn,
  searchIn,
  through,
} from './scan'

/**
 * What the server writes around a user's words. Letter case is ignored except where a marker is given as a plain text.
 */
export const blockNames = [
  'TOVIN_AUTONOMOUS_PERSONA',
  'TOVIN_AUTONOMOUS_SLASH_COMMAND',
  'TOVIN_AUTO_RAG_CONTEXT',
  'TOVIN_CONTEXT_PREFIX',
  'TOVIN_REPLY_CONTEXT',
] as const

export type BlockName = (typeof blockNames)[number]

export const startOf = (name: BlockName) => new RegExp(`<!--\\s*${name}_START\\s*-->`, 'i')
export const endOf = (name: BlockName) => new RegExp(`<!--\\s*${name}_END\\s*-->`, 'i')
export const exactEndOf = (name: BlockName) => `<!-- ${name}_END -->`
export const blockOf = (name: BlockName): PieceKind => ({ opening: startOf(name), ending: through(endOf(name)) })

/** The steps that look for marked blocks, left out for the many texts that have none. */
export function ifMarked(steps: Step[]): Step {
  const all = inOrder(steps)
  return (text) => (/<!--\s*TOVIN_/i.test(text) ? all(text) : text)
}

/** The agent runtime wraps the input of a turn: what the user asked stands between these tags. */
export const requestTag = '<USER_REQUEST>'
export const requestEndTag = '</USER_REQUEST>'
export const unwrapRequest = (text: string) => {
  if (!text.includes(requestTag)) return text
  const request = behindFirst(text, requestTag)
  const end = request.indexOf(requestEndTag)
  return end < 0 ? request : request.slice(0, end)
}
export const runtimeBlocks: PieceKind[] = ['ADDITIONAL_METADATA', 'USER_SETTINGS_CHANGE', 'SYSTEM_MESSAGE'].map(
  (tag) => ({ opening: new RegExp(`<${tag}>`, 'i'), ending: through(new RegExp(`</${tag}>`, 'i')) }),
)
export const runtimeTag = /<\/?(?:USER_REQUEST|ADDITIONAL_METADATA|USER_SETTINGS_CHANGE|SYSTEM_MESSAGE)>/gi

/** A line with nothing on it, followed by what the pattern says. */
const blankLineBefore = (next: string) => new RegExp(`\\n[^\\S\\n]*\\n(?=${next})`)

export const personaBannerStart = /\[TOVIN OTONOM İŞ AKIŞI & PERSONA AKTİVASYONU/i
export const personaBanner: PieceKind = {
  opening: personaBannerStart,
  ending: before(blankLineBefore('(?!\\n|•|🎭)[^]')),
}
export const agenticBanner: PieceKind = {
  opening: /\[TOVIN OTONOM AJANİK ÇALIŞMA DİREKTİFİ/i,
  ending: before(blankLineBefore('(?!\\n|•|⚡)[^]')),
}

/** The header runs to the last bracket of its line, the sources to the first paragraph that is none of theirs. */
export const ragSection: PieceKind = {
  opening: /\[OTOMATİK BİLGİ TABANI \(RAG\) KAYNAKLARI/i,
  ending: (text) => {
    const endOfSources = before(blankLineBefore('[^-\\s⚠\uFE0F]'))(text)
    let line = { end: -1, bracket: -1 }
    return (from) => {
      if (from > line.end) {
        const end = endOfLine(text, from)
        line = { end, bracket: from + text.slice(from, end).lastIndexOf(']') }
      }
      return line.bracket < from ? null : endOfSources(line.bracket + 1)
    }
  },
}

export const earlierChat: PieceKind = {
  opening: /^\[Önceki Sohbet Bağlamı/i,
  ending: before(/\n[^\S\n]*\n(?=[^\n>]|$)/),
}

export const guardDirective: PieceKind = { opening: /\[KRİTİK SİSTEM DİREKTİFİ:/i, ending: through(']') }

export const subprojectBanner = '[TOVIN YARATIM ALANI — ALT PROJE YÜRÜTME DİREKTİFİ]'
export const subprojectDirective: PieceKind = {
  opening: /\[TOVIN YARATIM ALANI — ALT PROJE YÜRÜTME DİREKTİFİ\]/i,
  ending: through(/(?:bağımsızmış gibi ele alma\.|temel alarak yanıt ver\.|WF-01\.\.WF-12\)|WF-01\.\.WF-15\))\s*/i),
}

/** Ends at its bracket; a longer form has brackets of its own and ends with "tamamlayın]" instead. */
const endOfContinuity: Ending = (text) => {
  const bracket = searchIn(text, ']')
  const longForm = searchIn(text, /kaldığınız yerden/i)
  const lastWord = searchIn(text, /tamamlayın\.?\]/i)
  const lineEnd = lineEndsIn(text)
  return (from) => {
    const close = bracket(from)
    if (!close) return null
    const phrase = longForm(from)
    const last = phrase && phrase.start < close.start ? lastWord(phrase.end) : null
    return last && last.start < lineEnd(phrase!.end) ? last.end : close.end
  }
}
export const continuityNote: PieceKind = {
  opening: /\[ÖNEMLİ SÜREKLİLİK(?: VE GÜNCELLEME)? TALİMATI:/i,
  ending: endOfContinuity,
}

export const attachmentsMarker = '<!-- TOVIN_ATTACHMENTS:'
export const attachmentsComment: PieceKind = {
  opening: /<!--\s*TOVIN_ATTACHMENTS\s*:\s*(?=\[)/i,
  ending: through(/\]\s*-->/),
}
export const attachmentNote = '📎 Ekli Dosyalar / Belgeler:'

export const replyMarker = '<!-- TOVIN_REPLY_TO:'
export const replyComment: PieceKind = {
  opening: /<!--\s*TOVIN_REPLY_TO\s*:\s*(?=\{)/i,
  ending: through(/\}\s*-->/),
}

export const comment: PieceKind = { opening: '<!--', ending: through('-->') }

export const documentTag = /\[Doküman:[^\]\n]*\]/
export const crmTag = /\[CRM (?:Kişi|Komuta Merkezi)[^\]\n]*\]/
