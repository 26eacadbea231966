import type { MockupDepartment, MockupDocument } from './records'

/** A document as the lists show it: with its department, its agent and the version on show. */
export type MockupFileEntry = ReturnType<typeof fileEntry>

/** The version that its label names, else the newest one. */
export const getActiveDocVersion = (document: MockupDocument) =>
  document.versions.find((one) => one.v === document.selectedVersion) ?? document.versions.at(-1)

function fileEntry(document: MockupDocument, department: MockupDepartment) {
  const shown = getActiveDocVersion(document)
  const agent = department.specialistAgents[0]
  return {
    id: document.id,
    title: document.title,
    format: document.format,
    version: document.selectedVersion || shown?.v || 'v1.0',
    deptId: department.id,
    deptName: department.name,
    agentId: document.agentId || agent?.id || department.id,
    agentName: document.agentName || agent?.name || `${department.name} Ajanı`,
    summary: shown?.summary ?? '',
    content: shown?.content ?? '',
    date: shown?.date ?? 'Bugün',
    docRef: document,
  }
}

export const allChronologicalFiles = (departments: MockupDepartment[]) =>
  departments.flatMap((department) => department.documents.map((document) => fileEntry(document, department)))

const categories = [
  { id: 'tasarim', name: 'Görsel & Tasarım', icon: '🎨' },
  { id: 'pazar_urun', name: 'Sunum & Pazar', icon: '📽️' },
  { id: 'yazilim', name: 'Kod & Veritabanı', icon: '💻' },
  { id: 'devreye_alma', name: 'Devreye Alma & SRE', icon: '🚀' },
  { id: 'guvenlik', name: 'Siber Güvenlik', icon: '🛡️' },
  { id: 'hukuk_finans', name: 'Hukuk & Finans', icon: '⚖️' },
  { id: 'pazarlama', name: 'Pazarlama & Sosyal', icon: '📣' },
  { id: 'satis_destek', name: 'Satış & Destek', icon: '🤝' },
  { id: 'strateji', name: 'Strateji & Yönetim', icon: '🧭' },
]

/** The kinds of files that there are, counted. */
export const dmsCategorySummary = (files: MockupFileEntry[]) =>
  categories
    .map((category) => ({ ...category, count: files.filter((file) => file.deptId === category.id).length }))
    .filter((category) => category.count > 0)

/** What narrows the lists. Documents that the smart search named win over the typed words. */
export interface FileFilter {
  deptId: string | null
  words: string
  matchedIds: string[]
}

const holds = (words: string, ...texts: string[]) => texts.some((text) => text.toLowerCase().includes(words))

export function filterFiles(files: MockupFileEntry[], { deptId, words, matchedIds }: FileFilter) {
  const typed = words.toLowerCase()
  return files.filter((file) => {
    if (deptId && file.deptId !== deptId) return false
    if (matchedIds.length) return matchedIds.includes(file.id)
    return !typed || holds(typed, file.title, file.deptName, file.agentName, file.format)
  })
}

/** The local search for when the server does not answer: by title, department and agent. */
export const searchLocally = (files: MockupFileEntry[], words: string) =>
  files.filter((file) => holds(words.toLowerCase(), file.title, file.deptName, file.agentName)).map((file) => file.id)
