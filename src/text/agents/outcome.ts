import { addVersion, type DepartmentDocument } from './departmentDocuments'
import type { ConfiguredTask } from './structuredPrompt'

interface Department {
  documents: DepartmentDocument[]
  liveOutputTitle: string
  liveOutputSummary: string
}

/** Files in the department what a task has brought: a version of its document, or a new document. Answers the document. */
export function fileOutcome(department: Department, task: ConfiguredTask & { agentId: string }, result = '') {
  const { agentId, agentName, dmsDocTitle, scopeTarget, taskTitle } = task
  const { documents } = department
  const known = documents.find(({ title }) => title === dmsDocTitle) ?? documents.find((one) => one.agentId === agentId)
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
  return known ?? department.documents[0]!
}

function newDocument(task: ConfiguredTask & { agentId: string }): DepartmentDocument {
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
