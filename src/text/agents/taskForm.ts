import { nextVersion, type DepartmentDocument } from './departmentDocuments'
import { priorityModes, type ConfiguredTask, type TaskFieldLabels } from './structuredPrompt'

interface Task {
  id: string
  title: string
  desc: string
}

export interface TaskOrigin {
  project: { name: string }
  department: { id: string; name: string; icon: string; documents: DepartmentDocument[] }
  agent?: { id: string; name: string; avatar: string; roleTitle: string } | null
}

/** What somebody fills in before a task goes to its agent. */
export interface TaskForm<Kind extends Task = Task> extends ConfiguredTask {
  stepId: string
  /** The task itself; null for a new one. */
  stepRef: Kind | null
  agentId: string
  agentAvatar: string
  taskDesc: string
  /** The title of the task's conversation. */
  threadTitle: string
}

export const taskTitleOf = (task: Pick<Task, 'title'> | null, project: { name: string }) =>
  task?.title ?? `${project.name} • Yeni Uzman Görevi`

/** What the agent has written for his department so far: his next task goes on with it. */
export const documentOf = ({ agent, department }: TaskOrigin) =>
  agent ? department.documents.find(({ agentId }) => agentId === agent.id) : undefined

/** The form of a task, or of a new one where there is none yet. Every field holds something that would do. */
export function createTaskForm<Kind extends Task>(
  task: Kind | null,
  place: TaskOrigin,
  choice: { fieldLabels: TaskFieldLabels; outputFormat: string },
): TaskForm<Kind> {
  const { project, department, agent } = place
  const title = taskTitleOf(task, project)
  const who = agent?.name ?? department.name
  const document = documentOf(place)
  return {
    stepId: task?.id ?? `custom-${Date.now()}`,
    stepRef: task,
    agentId: agent?.id ?? department.id,
    agentName: agent?.name ?? `${department.name} Uzmanı`,
    agentAvatar: agent?.avatar ?? department.icon,
    agentRole: agent?.roleTitle ?? department.name,
    taskTitle: title,
    taskDesc: task?.desc ?? `${who} sorumluluğunda yapılandırılmış görev.`,
    threadTitle: `${who}: ${title}`,
    priorityMode: priorityModes[0]!.value,
    scopeTarget: `${project.name} — ${title} Kapsamı`,
    techParameters: task?.desc ?? 'Standart proje parametreleri ve doğrulama kriterleri',
    rulesAndConstraints: 'Sıfır veri kaybı, tam dokümantasyon (DMS) ve canlı çıktı doğrulaması',
    userCustomData: '',
    dmsDocTitle: document?.title ?? `${title} — Teknik Çıktı ve Raporu`,
    targetVersion: nextVersion(document),
    liveOutputTarget: `${department.name} Canlı Telemetri & Çıktı Akışı`,
    ...choice,
  }
}
