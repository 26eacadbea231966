import { calendarDay } from '../clock'

export interface DocumentVersion {
  /** Its label: "v1.2". */
  v: string
  date: string
  summary: string
  content: string
  /** It comes with the page to show what one looks like. */
  isSample?: boolean
}

export interface DepartmentDocument {
  id: string
  title: string
  format: string
  agentId?: string
  agentName?: string
  /** The label of the version on show. */
  selectedVersion: string
  /** Oldest first. */
  versions: DocumentVersion[]
}

interface Department {
  id: string
  name: string
  specialistAgents: { id: string; name: string }[]
  documents: DepartmentDocument[]
}

/** The version on show; where its label names none, the newest. */
export const shownVersion = ({ versions, selectedVersion }: DepartmentDocument) =>
  versions.find(({ v }) => v === selectedVersion) ?? versions.at(-1)

/** The next version's label. Versions are counted: what the earlier ones are called plays no part. */
export const nextVersion = (document?: DepartmentDocument | null) => `v${(document?.versions.length ?? 0) + 1}.0`

/** Adds a version, and puts it on show. */
export function addVersion(
  document: DepartmentDocument,
  write: (version: string, date: string) => Pick<DocumentVersion, 'summary' | 'content'>,
): string {
  const [v, date] = [nextVersion(document), calendarDay()]
  document.versions.push({ v, date, ...write(v, date) })
  document.selectedVersion = v
  return v
}

/** A document as lists show it, with what its department fills in. */
export type FileEntry = ReturnType<typeof fileEntry>

function fileEntry(document: DepartmentDocument, department: Department) {
  const shown = shownVersion(document)
  const [firstAgent] = department.specialistAgents
  return {
    id: document.id,
    docId: document.id,
    title: document.title,
    format: document.format || 'MD',
    version: document.selectedVersion || shown?.v || 'v1.0',
    deptId: department.id,
    deptName: department.name,
    agentId: document.agentId || firstAgent?.id || department.id,
    agentName: document.agentName || firstAgent?.name || `${department.name} Ajanı`,
    summary: shown?.summary ?? '',
    content: shown?.content ?? '',
    date: shown?.date ?? 'Bugün',
    isSample: shown?.isSample,
    docRef: document,
  }
}

export const filesOf = (departments: Department[]) =>
  departments.flatMap((department) => department.documents.map((document) => fileEntry(document, department)))
