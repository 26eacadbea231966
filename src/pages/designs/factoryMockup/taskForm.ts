/*
 * Adapts the shared task form to this page. It picks the labels and the output format by
 * department id, composes the answer shown after submission, and finds the thread that a form
 * belongs to.
 */
import { createTaskForm as createForm, type TaskForm } from '@/text/agents/taskForm'
import type { MockupAgent, MockupDepartment, MockupProject, MockupTask, MockupThread } from './records'
import { buildFieldLabelsForDept } from './seed/fieldLabels'

export type MockupTaskForm = TaskForm<MockupTask>

export const outputFormats = [
  { value: 'MD', label: '📄 Markdown Teknik Doküman (MD)' },
  { value: 'SQL/MD', label: '🗄️ Veritabanı & Mimari Şema (SQL/MD)' },
  { value: 'HTML/UI', label: '🎨 İnteraktif Ekran & Sunum (HTML/UI)' },
  { value: 'JSON/API', label: '⚙️ API & Konfigürasyon Paketi (JSON)' },
]
/**
 * Departments not named here start with 'MD'. The values must match those in outputFormats, or the
 * form would begin with a format that the list doesn't offer.
 */
const formatOf: Record<string, string> = { yazilim: 'SQL/MD', tasarim: 'HTML/UI' }

/**
 * Agent and task may both be absent; they are passed on as they are, and the shared function
 * builds the form from what there is.
 */
export const createTaskForm = (
  project: MockupProject,
  department: MockupDepartment,
  agent: MockupAgent | undefined,
  task: MockupTask | null,
): MockupTaskForm =>
  createForm(
    task,
    { project, department, agent },
    { fieldLabels: buildFieldLabelsForDept(department.id), outputFormat: formatOf[department.id] ?? 'MD' },
  )

/** What the core answers to a submitted form. */
export const submissionReply = (form: MockupTaskForm) =>
  [
    `✅ **${form.agentName} (Tovin Çekirdek):** Yapılandırılmış görev isteminiz ve özel parametreleriniz alındı.`,
    '',
    `• **İşlenen Kapsam:** ${form.scopeTarget}`,
    `• **Uygulanan Parametreler:** ${form.techParameters}`,
    `• **DMS Entegrasyonu:** "${form.dmsDocTitle}" belgesi **${form.targetVersion}** olarak Doküman Yönetim Sistemine kaydedildi.`,
    '• **Canlı Çıktı:** Telemetri ve çıktı metrikleri güncellendi.',
  ].join('\n')

/** A form's thread goes by its title. An emptied task title is part of every title and so finds none by itself. */
export function findThread(threads: MockupThread[], form: Pick<MockupTaskForm, 'threadTitle' | 'taskTitle'>) {
  // The thread title must match as a whole, apart from case and outer spaces.
  const whole = form.threadTitle.trim().toLowerCase()
  // A blank title gives an empty string here, which the test below excludes, since every string
  // includes the empty one.
  const part = form.taskTitle.trim() && form.taskTitle.toLowerCase()
  // A form for the task 'API' finds a thread called 'Tovin • api şeması' by its part. The first
  // hit wins even if a later thread matches the whole title, so list order matters.
  return threads.find(({ title }) => {
    const its = title.toLowerCase()
    return its === whole || (part !== '' && its.includes(part))
  })
}
