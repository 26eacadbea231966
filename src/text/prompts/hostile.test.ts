import { expect, it } from 'vitest'
import { workOf } from '../../../tests/support/work'
import { summarizePromptToTitle } from '../titles/titles'
import { formatDirectiveMarkdown } from './directiveMarkdown'
import { extractPromptDirectivesFromText } from './directives'
import { sanitizeUserPromptText } from './envelope'
import { normalizePromptMatch } from './matching'
import { cleanReplyContextText } from './replyContext'
import { extractTaskCardMetaFromText } from './taskCard'

const rules = {
  sanitizeUserPromptText,
  normalizePromptMatch,
  extractPromptDirectivesFromText,
  formatDirectiveMarkdown,
  summarizePromptToTitle,
  cleanReplyContextText,
  extractTaskCardMetaFromText,
}

/** Beginnings without an end: a rule that looks for the end anew each time needs minutes for a megabyte of these. */
const beginnings = [
  ' \n',
  '<!-- ',
  '<!-- TOVIN_REPLY_CONTEXT_START -->',
  '<!--TOVIN_ATTACHMENTS:[ ',
  '<!-- TOVIN_REPLY_TO: {"a":1} ',
  '<ADDITIONAL_METADATA>',
  '[KRİTİK SİSTEM DİREKTİFİ: ',
  '[ÖNEMLİ SÜREKLİLİK TALİMATI: kaldığınız yerden ',
  '[OTOMATİK BİLGİ TABANI (RAG) KAYNAKLARI ',
  '[Bu istem önceki ',
  '(Yukarıdaki dosya ',
  '...[truncated ',
  '> **Alıntılanan Yanıt/İstem Bağlamı ',
  '\n- [Ses ',
  '[Doküman: a\n',
  'Master Orchestrator [Görev A Uzman Ajan: a ( ',
  ' #',
  '.',
  '```',
]

it.each(Object.entries(rules))('%s reads a megabyte of anything in one pass', (_name, rule) => {
  for (const beginning of beginnings) {
    const text = beginning.repeat(2 ** 20 / beginning.length)
    expect(
      workOf(() => rule(text)),
      `with ${beginning}`,
    ).toBeLessThan(2000)
  }
})
