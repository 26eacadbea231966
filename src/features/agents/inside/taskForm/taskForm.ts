import { createTaskForm as createForm, documentOf, type TaskOrigin, type TaskForm } from '@/text/agents/taskForm'
import { designLabels, generalLabels, marketLabels, type TaskFieldLabels } from '@/text/agents/structuredPrompt'
import type { AgentTask, Progress, Task } from '../catalog/records'

/** What the owner fills in before a task goes to its agent. */
export interface TaskConfigCard extends TaskForm<Task & Partial<Progress>> {
  projectId: string
  projectName: string
  /** Where its agent works, whatever department is looked at meanwhile. */
  departmentId: string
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

export function createTaskForm(
  task: (Task & Partial<AgentTask>) | null,
  place: TaskOrigin & { project: { id: string } },
): TaskConfigCard {
  const { project, department, agent } = place
  const form = createForm(task, place, {
    fieldLabels: buildFactoryFieldLabels(department.id, agent?.id),
    outputFormat: department.id === 'yazilim' ? 'SQL/MD' : 'MD',
  })
  return {
    ...form,
    projectId: project.id,
    projectName: project.name,
    departmentId: department.id,
    userPromptInput: '',
    isTechnicalPromptCollapsed: true,
    dependsOn: task?.dependsOn ?? [],
    unlocks: task?.unlocks ?? [],
    expectedFile: task?.expectedFile || documentOf(place)?.title || `${form.taskTitle}.md`,
    approvalGate: task?.approvalGate ?? null,
  }
}
