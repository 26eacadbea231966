import type { PromptDirective } from '@/wire/prompts'
import {
  blockNames,
  blockOf,
  type BlockName,
  continuityNote,
  crmTag,
  documentTag,
  guardDirective,
  ragSection,
  subprojectBanner,
  subprojectDirective,
  unwrapRequest,
} from './markers'
import { type PieceKind, piecesOf, remove } from './scan'

type Look = Omit<PromptDirective, 'content'>

const looks = {
  rag: { kind: 'rag', badge: 'RAG', label: 'Otomatik Bilgi Tabanı (RAG)' },
  persona: { kind: 'persona', badge: 'Persona', label: 'Otonom Persona & İş Akışı' },
  slash: { kind: 'slash', badge: 'Direktif', label: 'Ajanik Çalışma Direktifi' },
  project: { kind: 'project', badge: 'Proje', label: 'Alt Proje Yürütme Direktifi' },
  context: { kind: 'context', badge: 'Bağlam', label: 'Önceki Sohbet Bağlamı' },
  reply: { kind: 'reply', badge: 'Alıntı', label: 'Yanıt Bağlamı' },
  guard: { kind: 'system', badge: 'Sistem', label: 'Sistem Yönergesi' },
  continuity: { kind: 'system', badge: 'Süreklilik', label: 'Süreklilik Talimatı' },
  doc: { kind: 'doc', badge: 'Doküman', label: 'Bağlı Doküman' },
  crm: { kind: 'crm', badge: 'CRM', label: 'CRM Bağlamı' },
} satisfies Record<string, Look>

/** What the server told the agent beside the user's words, read from a stored prompt. */
export function extractPromptDirectivesFromText(rawText: string | null | undefined): PromptDirective[] {
  const text = unwrapRequest(String(rawText ?? ''))
  const inBlocks = (name: BlockName) =>
    [...piecesOf(text, blockOf(name))].map(({ inner, end }) => text.slice(inner, text.lastIndexOf('<!--', end - 1)))
  const whole = (kind: PieceKind) => [...piecesOf(text, kind)].map(({ start, end }) => text.slice(start, end))

  const sources = inBlocks('TOVIN_AUTO_RAG_CONTEXT')
  const contexts = inBlocks('TOVIN_CONTEXT_PREFIX')
  const projects = contexts.filter((content) => content.includes(subprojectBanner))
  const ownText = blockNames.reduce((rest, name) => remove(blockOf(name))(rest), text)

  return merged([
    ...as(looks.rag, sources.length ? sources : whole(ragSection).slice(0, 1)),
    ...as(looks.persona, inBlocks('TOVIN_AUTONOMOUS_PERSONA')),
    ...as(looks.slash, inBlocks('TOVIN_AUTONOMOUS_SLASH_COMMAND')),
    ...as(looks.project, projects),
    ...as(
      looks.context,
      contexts.filter((content) => !projects.includes(content)),
    ),
    ...as(looks.reply, inBlocks('TOVIN_REPLY_CONTEXT')),
    ...as(looks.guard, whole(guardDirective)),
    ...as(looks.project, projects.length ? [] : whole(subprojectDirective)),
    ...as(looks.continuity, whole(continuityNote)),
    ...as(looks.doc, tagsAtLineStart(ownText, documentTag)),
    ...as(looks.crm, tagsAtLineStart(ownText, crmTag)),
  ])
}

const as = (look: Look, contents: string[]) => contents.map((content) => ({ ...look, content: content.trim() }))

const tagsAtLineStart = (text: string, tag: RegExp) => text.match(new RegExp(`^${tag.source}`, 'gm')) ?? []

/** The known directives and behind them those of the others that say something new. */
export function merged(others: PromptDirective[], known: PromptDirective[] = []): PromptDirective[] {
  const keyOf = ({ kind, content }: PromptDirective) => `${kind}\n${content}`
  const seen = new Set(known.map(keyOf))
  const news = others.filter((directive) => {
    if (!directive?.content || seen.has(keyOf(directive))) return false
    seen.add(keyOf(directive))
    return true
  })
  return [...known, ...news]
}
