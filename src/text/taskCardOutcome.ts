import type { ConfiguredTask } from './taskCardPrompt'

interface Version {
  v: string
  date: string
  summary: string
  content: string
}

export interface VersionedDocument {
  id: string
  title: string
  format: string
  agentId?: string
  agentName?: string
  /** The label of the version on show. */
  selectedVersion: string
  /** Oldest first. */
  versions: Version[]
}

interface Department {
  documents: VersionedDocument[]
  liveOutputTitle: string
  liveOutputSummary: string
}

const day = new Intl.DateTimeFormat('tr-TR', { day: '2-digit', month: '2-digit', year: 'numeric' })

/** The next version's label. Versions are counted: what the earlier ones are called plays no part. */
export const nextVersion = (document?: VersionedDocument) => `v${(document?.versions.length ?? 0) + 1}.0`

/** Adds a version, and puts it on show. */
export function addVersion(
  document: VersionedDocument,
  write: (version: string, date: string) => Pick<Version, 'summary' | 'content'>,
): string {
  const [v, date] = [nextVersion(document), day.format(new Date())]
  document.versions.push({ v, date, ...write(v, date) })
  document.selectedVersion = v
  return v
}

/** Notes in the department what a sent task is to bring: a version of its document, or a new document. */
export function fileOutcome(department: Department, task: ConfiguredTask & { agentId: string }, result = '') {
  const { agentId, agentName, dmsDocTitle, scopeTarget, taskTitle } = task
  const known = department.documents.find((one) => one.title === dmsDocTitle || one.agentId === agentId)
  if (known)
    addVersion(known, (v) => ({
      summary: `${agentName} tarafından "${taskTitle}" görevi kapsamında üretildi (${scopeTarget}).`,
      content: [
        `# ${dmsDocTitle} (${v})`,
        `- Ajan: ${agentName}`,
        `- Görev: ${taskTitle}`,
        `- Kapsam: ${scopeTarget}`,
        `- Parametreler: ${task.techParameters}`,
        `- Özel Veri: ${task.userCustomData || 'Yok'}${result}`,
      ].join('\n'),
    }))
  else department.documents.unshift(newDocument(task))
  department.liveOutputTitle = `${agentName} • ${taskTitle} Canlı Çıktısı`
  department.liveOutputSummary = `"${scopeTarget}" kapsamında yapılandırılmış istem yürütüldü ve DMS (${dmsDocTitle}) güncellendi.`
}

function newDocument(task: ConfiguredTask & { agentId: string }): VersionedDocument {
  const { agentId, agentName, dmsDocTitle: title, outputFormat: format } = task
  const document = { id: `doc-${Date.now()}`, title, format, agentId, agentName, selectedVersion: '', versions: [] }
  addVersion(document, (v) => ({
    summary: `${agentName} tarafından "${task.taskTitle}" görevi için oluşturuldu.`,
    content: [
      `# ${title} (${v})`,
      `- Ajan: ${agentName}`,
      `- Kapsam: ${task.scopeTarget}`,
      `- Parametreler: ${task.techParameters}`,
    ].join('\n'),
  }))
  return document
}
