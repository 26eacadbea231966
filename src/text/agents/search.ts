import { searchFor } from '../folded'
import type { Reply } from '@/platform/server'
import type { FileEntry } from './departmentDocuments'

const MOST_CONTENT = 400

/** What a list of documents is narrowed to. */
export interface FileFilter {
  deptId: string | null
  words: string
  /** What the server has found; it wins over the typed words. */
  matchedIds: string[]
}

export function filterFiles<File extends FileEntry>(files: File[], { deptId, words, matchedIds }: FileFilter): File[] {
  const isMeant = searchFor(words)
  return files.filter((file) => {
    if (deptId && file.deptId !== deptId) return false
    if (matchedIds.length) return matchedIds.includes(file.docId)
    return isMeant(file.title, file.deptName, file.agentName, file.format)
  })
}

/** For `POST /api/factory/dms-search`. */
export const searchQuestion = (query: string, files: FileEntry[]) => ({
  query,
  files: files.map(({ id, docId, title, deptId, deptName, agentId, agentName, format, summary, content }) => ({
    id,
    docId,
    title,
    name: title,
    deptId,
    deptName,
    agentId,
    agentName,
    format,
    summary,
    content: content.slice(0, MOST_CONTENT),
  })),
})

export interface SearchReply {
  ok?: boolean
  matched_ids?: string[]
  mode?: string
}

/** What a search has found, and how that is told. Without an answer, or with a refusal, the names are searched here. */
export function findingsOf({ status, body }: Reply<SearchReply>, query: string, files: FileEntry[]) {
  if (!body || status >= 400) {
    const isMeant = searchFor(query)
    const found = files.filter(({ title, deptName, agentName }) => isMeant(title, deptName, agentName))
    return { ids: found.map(({ docId }) => docId), feedback: `Yerel arama: ${found.length} dosya.` }
  }
  if (body.ok !== true || !Array.isArray(body.matched_ids)) return { ids: [], feedback: 'Eşleşen dosya bulunamadı.' }
  const mode = body.mode === 'ziz_core' ? 'Derin ZIZ Analizi' : 'Semantik Eşleşme'
  return { ids: body.matched_ids, feedback: `ZIZ: ${body.matched_ids.length} dosya eşleşti (${mode})` }
}
