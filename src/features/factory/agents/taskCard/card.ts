import { nextVersion } from '@/text/taskCardOutcome'
import {
  designLabels,
  generalLabels,
  marketLabels,
  priorityModes,
  type ConfiguredTask,
  type TaskFieldLabels,
} from '@/text/taskCardPrompt'
import type { AgentTask, ProjectDepartment, SpecialistAgent, Task } from '../catalog/records'

/** What the owner fills in before a task goes to its agent. */
export interface TaskConfigCard extends ConfiguredTask {
  projectId: string
  projectName: string
  stepId: string
  stepRef: (Task & { progress?: number }) | null
  agentId: string
  agentAvatar: string
  taskDesc: string
  /** The title of the task's conversation. */
  threadTitle: string
  /** The owner's own words under the prompt. */
  userPromptInput: string
  isTechnicalPromptCollapsed: boolean
  dependsOn: string[]
  unlocks: string[]
  expectedFile: string
  approvalGate: object | null
}

export const outputFormats = [
  { value: 'MD', label: '📄 Markdown Rapor (MD)' },
  { value: 'SQL/MD', label: '🗄️ Mimari & Şema (SQL/MD)' },
  { value: 'HTML/UI', label: '🎨 İnteraktif Arayüz (HTML/UI)' },
  { value: 'JSON/API', label: '⚙️ API Paketi (JSON)' },
]

const departmentLabels: Record<string, TaskFieldLabels> = {
  strateji: {
    scopeLabel: 'Stratejik Kapsam, Pazar veya Tasarım Hedefi',
    scopePlaceholder: 'Örn: Faz planı, hedef pazar araştırması veya marka/UI tasarım kapsamı...',
    paramsLabel: 'Performans Hedefleri, Ürün Gereksinimleri veya Görsel Stüdyo Parametreleri',
    paramsPlaceholder: 'Örn: Çeyreklik hedefler, rakip analizi, UI/UX bileşen standartları...',
    constraintsLabel: 'Strateji, Ürün ve Tasarım Doğrulama Kriterleri',
  },
  yazilim: {
    scopeLabel: 'Hedef Servis, Veritabanı, Mimari veya Test Kapsamı',
    scopePlaceholder: 'Örn: Veritabanı şeması v2, API uç noktaları, ekran bileşenleri ve uçtan uca testler...',
    paramsLabel: 'Teknik Parametreler, Şema Alanları ve Test/SLA Hedefi',
    paramsPlaceholder: 'Örn: P95 < 50ms yanıt süresi, GIN indeksleme, birim ve entegrasyon testleri...',
    constraintsLabel: 'Mimari Kısıtlar, Güvenlik ve Otomatik Test Kuralları',
  },
}

/** Markets and design have fields of their own, whatever department their agents work in. */
export function buildFactoryFieldLabels(deptId: string, agentId = ''): TaskFieldLabels {
  if (agentId.startsWith('pazar-')) return marketLabels
  if (agentId.startsWith('tasarim-')) return designLabels
  return departmentLabels[deptId] ?? generalLabels
}

export interface CardPlace {
  project: { id: string; name: string }
  department: ProjectDepartment
  agent?: SpecialistAgent
}

export const titleOf = (task: Task | null, project: { name: string }) =>
  task?.title ?? `${project.name} • Yeni Uzman Görevi`

/** The card of a task, or of a new one where there is none yet. */
export function createTaskCard(task: (Task & Partial<AgentTask>) | null, place: CardPlace): TaskConfigCard {
  const { project, department, agent } = place
  const title = titleOf(task, project)
  const who = agent?.name ?? department.name
  const document = agent && department.documents.find(({ agentId }) => agentId === agent.id)
  return {
    projectId: project.id,
    projectName: project.name,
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
    userPromptInput: '',
    isTechnicalPromptCollapsed: true,
    dependsOn: task?.dependsOn ?? [],
    unlocks: task?.unlocks ?? [],
    expectedFile: task?.expectedFile || document?.title || `${title}.md`,
    approvalGate: task?.approvalGate ?? null,
    dmsDocTitle: document?.title ?? `${title} — Teknik Çıktı ve Raporu`,
    outputFormat: department.id === 'yazilim' ? 'SQL/MD' : 'MD',
    targetVersion: nextVersion(document),
    liveOutputTarget: `${department.name} Canlı Telemetri & Çıktı Akışı`,
    fieldLabels: buildFactoryFieldLabels(department.id, agent?.id),
  }
}
