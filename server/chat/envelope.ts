import type { Attachment } from '../../src/wire/attachments.ts'
import type { ReplyTo } from '../../src/wire/prompts.ts'

interface Written {
  text: string
  attachments?: Attachment[]
  reply_to?: ReplyTo | null
}

/** What the agent is told before each prompt. */
const persona = `<!-- TOVIN_AUTONOMOUS_PERSONA_START -->
[TOVIN OTONOM İŞ AKIŞI & PERSONA AKTİVASYONU]
🎭 PERSONA DİREKTİFİ: Kıdemli bir ekip arkadaşı gibi düşün: önce planla, sonra uygula, en sonda denetle.
<!-- TOVIN_AUTONOMOUS_PERSONA_END -->\n\n`

const quoted = (words: string) => `<!-- TOVIN_REPLY_CONTEXT_START -->
[Bu istem Tovin'nın önceki yanıtına istinaden yazılmıştır.]
> **Alıntılanan Yanıt/İstem Bağlamı:**
> ${words.replaceAll('\n', '\n> ')}
<!-- TOVIN_REPLY_CONTEXT_END -->\n\n`

const noted = (name: string, value: unknown) =>
  `\n\n<!-- TOVIN_${name}: ${JSON.stringify(value).replaceAll('-->', '--\\u003e')} -->`

/** A prompt as the agent gets it, as it is stored, and as every device hears of it. */
export const enveloped = ({ text, attachments, reply_to }: Written) =>
  [
    persona,
    reply_to?.context_text && quoted(reply_to.context_text),
    text,
    attachments?.length && noted('ATTACHMENTS', attachments),
    reply_to && noted('REPLY_TO', reply_to),
  ]
    .filter(Boolean)
    .join('')

const opening = /^(?:<!-- (TOVIN_\w+)_START -->[^]*?<!-- \1_END -->\s*)+/
const closing = /(?:^|\n\n)<!-- TOVIN_(?:ATTACHMENTS|REPLY_TO): [^]*$/

/** Its writer's own words, also where a device hands back what it has heard. */
export const wordsOf = (text = '') => (text.startsWith(persona) ? text.replace(opening, '').replace(closing, '') : text)
