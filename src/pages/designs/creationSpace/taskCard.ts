/*
 * Builds the card in which a department's task is filled in, words the reply to a submitted card
 * and finds the thread a card belongs to. Labels and output format are looked up by department id
 * and handed to the shared card builder together with the records.
 */
import { createTaskCard as createCard, type TaskCard } from '@/text/departments/taskCard'
import type { MockupAgent, MockupDepartment, MockupProject, MockupTask, MockupThread } from './records'
import { buildFieldLabelsForDept } from './seed/fieldLabels'

export type MockupTaskCard = TaskCard<MockupTask>

export const outputFormats = [
  { value: 'MD', label: '📄 Markdown Teknik Doküman (MD)' },
  { value: 'SQL/MD', label: '🗄️ Veritabanı & Mimari Şema (SQL/MD)' },
  { value: 'HTML/UI', label: '🎨 İnteraktif Ekran & Sunum (HTML/UI)' },
  { value: 'JSON/API', label: '⚙️ API & Konfigürasyon Paketi (JSON)' },
]
/**
 * The values must match one in outputFormats, which the type does not check. Departments not
 * listed, 'pazar_urun' among them, start with 'MD'.
 */
const formatOf: Record<string, string> = { yazilim: 'SQL/MD', tasarim: 'HTML/UI' }

export const createTaskCard = (
  project: MockupProject,
  department: MockupDepartment,
  agent: MockupAgent | undefined,
  task: MockupTask | null,
): MockupTaskCard =>
  createCard(
    task,
    { project, department, agent },
    { fieldLabels: buildFieldLabelsForDept(department.id), outputFormat: formatOf[department.id] ?? 'MD' },
  )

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
  // A blank title becomes '' here and is ruled out below, since includes('') is true of any title.
  const part = card.taskTitle.trim() && card.taskTitle.toLowerCase()
  // The first thread that passes either test wins, so the order of the list decides between
  // several.
  return threads.find(({ title }) => {
    const its = title.toLowerCase()
    return its === whole || (part !== '' && its.includes(part))
  })
}
