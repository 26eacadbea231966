import type { DmsDocument, DmsDocumentVersion } from '@/wire/factory'
import { searchFor } from '../folded'
import { type FactoryLine, getAgent } from './line'

/** The documents whose name, summary or department holds the text. */
export function filterDocuments(documents: DmsDocument[], search: string) {
  const isMeant = searchFor(search)
  return documents.filter(({ name, summary, dept }) => isMeant(name, summary, dept))
}

/** The version that a document opens with. */
export const openingVersion = (document: DmsDocument) => document.versions?.[0]?.version || document.version || 'v1.0'

/** The version on show. A document without versions is its own and only one. */
export function versionOf(line: FactoryLine, document: DmsDocument, version: string): DmsDocumentVersion {
  const { versions = [] } = document
  return (
    versions.find((one) => one.version === version) ??
    versions[0] ?? {
      version: document.version || 'v1.0',
      author: document.author || getAgent(line, document.assignedAgentId ?? '').name,
      date: document.date || '31.10.2026',
      isCurrent: true,
      summary: document.summary || 'İlk versiyon',
      content: document.content ?? '',
    }
  )
}

export function makeCurrent(document: DmsDocument, version: string) {
  document.version = version
  for (const one of document.versions ?? []) one.isCurrent = one.version === version
}
