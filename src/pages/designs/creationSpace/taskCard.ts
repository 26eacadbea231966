import type { MockupAgent, MockupDepartment, MockupDocument, MockupProject, MockupTask, MockupThread } from './records'
import { buildFieldLabelsForDept } from './seed/fieldLabels'

/** What the user fills in before a task begins. */
export type MockupTaskCard = ReturnType<typeof createTaskCard>

export const priorityModes = [
  { value: 'Standart Otonom Yürütme', icon: '⚡' },
  { value: 'Yüksek Öncelik • Derin Mimari Analiz', icon: '🔥' },
  { value: 'Kritik Görev • Onay Kapılı Yürütme', icon: '🛡️' },
]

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

/** The prompt that a card stands for, as it goes to the agents. */
export function structuredPrompt(card: MockupTaskCard, project: MockupProject, department: MockupDepartment) {
  const { fieldLabels: labels } = card
  const customData = card.userCustomData.trim()
  return [
    '# 🎯 TOVIN YAPILANDIRILMIŞ GÖREV İSTEMİ',
    `- **Proje:** ${project.name} (${project.envStatus})`,
    `- **Departman:** ${department.name}`,
    `- **Görevli Uzman Ajan:** ${card.agentName} (${card.agentRole})`,
    `- **Görev Başlığı:** ${card.taskTitle}`,
    `- **Yürütme & Öncelik Modu:** ${card.priorityMode}`,
    '',
    '## 📋 Göreve Özel Girilen Parametreler ve Veriler',
    `- **${labels.scopeLabel}:** ${card.scopeTarget || 'Belirtilmedi'}`,
    `- **${labels.paramsLabel}:** ${card.techParameters || 'Belirtilmedi'}`,
    `- **${labels.constraintsLabel}:** ${card.rulesAndConstraints || 'Standart kurallar'}`,
    ...(customData ? [`- **Kullanıcı Özel Verileri / Ek Talimatlar:**\n  ${customData}`] : []),
    '',
    '## 🗂️ Entegre DMS & Canlı Çıktı Hedefi',
    `- **DMS Belge Kaydı:** ${card.dmsDocTitle} (${card.targetVersion} • Format: ${card.outputFormat})`,
    `- **Canlı Çıktı Kanalı:** ${card.liveOutputTarget}`,
    '',
    'Lütfen yukarıdaki yapılandırılmış parametrelere göre görevi yürüt, çıktıyı DMS standardında üret ve sonucu raporla.',
  ].join('\n')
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

/** Files the card's outcome with its department: a new version of its document, or a new document. */
export function fileOutcome(department: MockupDepartment, card: MockupTaskCard, now = new Date()) {
  const date = now.toLocaleDateString('tr-TR')
  const document = department.documents.find((one) => one.title === card.dmsDocTitle || one.agentId === card.agentId)
  if (document) addVersion(document, card, date)
  else department.documents.unshift(newDocument(card, date, now))
  department.liveOutputTitle = `${card.agentName} • ${card.taskTitle} Canlı Çıktısı`
  department.liveOutputSummary = `"${card.scopeTarget}" kapsamında yapılandırılmış istem yürütüldü ve DMS (${card.dmsDocTitle}) güncellendi.`
}

function addVersion(document: MockupDocument, card: MockupTaskCard, date: string) {
  const v = `v${document.versions.length + 1}.0`
  document.versions.push({
    v,
    date,
    summary: `${card.agentName} tarafından "${card.taskTitle}" görevi kapsamında üretildi (${card.scopeTarget}).`,
    content: [
      `# ${card.dmsDocTitle} (${v})`,
      `- Ajan: ${card.agentName}`,
      `- Görev: ${card.taskTitle}`,
      `- Kapsam: ${card.scopeTarget}`,
      `- Parametreler: ${card.techParameters}`,
      `- Özel Veri: ${card.userCustomData || 'Yok'}`,
      '',
      '## Çekirdek Çıktısı',
      'Görev parametreleri işlendi ve canlı ortama uygulandı.',
    ].join('\n'),
  })
  document.selectedVersion = v
}

const newDocument = (card: MockupTaskCard, date: string, now: Date): MockupDocument => ({
  id: `doc-${now.getTime()}`,
  title: card.dmsDocTitle,
  format: card.outputFormat,
  agentId: card.agentId,
  agentName: card.agentName,
  selectedVersion: 'v1.0',
  versions: [
    {
      v: 'v1.0',
      date,
      summary: `${card.agentName} tarafından "${card.taskTitle}" görevi için oluşturuldu.`,
      content: [
        `# ${card.dmsDocTitle} (v1.0)`,
        `- Ajan: ${card.agentName}`,
        `- Kapsam: ${card.scopeTarget}`,
        `- Parametreler: ${card.techParameters}`,
      ].join('\n'),
    },
  ],
})
