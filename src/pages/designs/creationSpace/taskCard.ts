import { priorityModes } from '@/text/taskCardPrompt'
import type { MockupAgent, MockupDepartment, MockupProject, MockupTask, MockupThread } from './records'
import { buildFieldLabelsForDept } from './seed/fieldLabels'

/** What the user fills in before a task begins. */
export type MockupTaskCard = ReturnType<typeof createTaskCard>

export const outputFormats = [
  { value: 'MD', label: '📄 Markdown Teknik Doküman (MD)' },
  { value: 'SQL/MD', label: '🗄️ Veritabanı & Mimari Şema (SQL/MD)' },
  { value: 'HTML/UI', label: '🎨 İnteraktif Ekran & Sunum (HTML/UI)' },
  { value: 'JSON/API', label: '⚙️ API & Konfigürasyon Paketi (JSON)' },
]
const formatOf: Record<string, string> = { yazilim: 'SQL/MD', tasarim: 'HTML/UI' }

/** The card of a task, or of a new one where there is none yet. */
export function createTaskCard(
  project: MockupProject,
  department: MockupDepartment,
  agent: MockupAgent | null,
  task: MockupTask | null,
) {
  const title = task?.title ?? `${project.name} • Yeni Uzman Görevi`
  const who = agent?.name ?? department.name
  const document = agent && department.documents.find((one) => one.agentId === agent.id)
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
    outputFormat: formatOf[department.id] ?? 'MD',
    targetVersion: `v${(document?.versions.length ?? 0) + 1}.0`,
    liveOutputTarget: `${department.name} Canlı Telemetri & Çıktı Akışı`,
    fieldLabels: buildFieldLabelsForDept(department.id),
  }
}

/** What the core answers to a submitted card. */
export const submissionReply = (card: MockupTaskCard) =>
  [
    `✅ **${card.agentName} (Tovin Çekirdek):** Yapılandırılmış görev isteminiz ve özel parametreleriniz alındı.`,
    '',
    `• **İşlenen Kapsam:** ${card.scopeTarget}`,
    `• **Uygulanan Parametreler:** ${card.techParameters}`,
    `• **DMS Entegrasyonu:** "${card.dmsDocTitle}" belgesi **${card.targetVersion}** olarak Doküman Yönetim Sistemine kaydedildi.`,
    '• **Canlı Çıktı:** Telemetri ve çıktı metrikleri güncellendi.',
  ].join('\n')

/** A card's thread goes by its title. An emptied task title is part of every title and so finds none by itself. */
export function findThread(threads: MockupThread[], card: Pick<MockupTaskCard, 'threadTitle' | 'taskTitle'>) {
  const whole = card.threadTitle.trim().toLowerCase()
  const part = card.taskTitle.trim() && card.taskTitle.toLowerCase()
  return threads.find(({ title }) => {
    const its = title.toLowerCase()
    return its === whole || (part !== '' && its.includes(part))
  })
}
