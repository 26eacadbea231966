/** What the fields of a task are called where it belongs, with an example in each. */
export interface TaskFieldLabels {
  scopeLabel: string
  scopePlaceholder: string
  paramsLabel: string
  paramsPlaceholder: string
  constraintsLabel: string
}

export const marketLabels: TaskFieldLabels = {
  scopeLabel: 'Hedef Pazar, Ülke ve Kullanıcı Segmenti',
  scopePlaceholder: 'Örn: Türkiye & Yunanistan B2B/B2C pazarı, hedef kullanıcı profili...',
  paramsLabel: 'Analiz Edilecek Rakipler ve Gelir Modeli Parametreleri',
  paramsPlaceholder: 'Örn: Rakip fiyatlandırması, abonelik/komisyon oranları, değer önerisi...',
  constraintsLabel: 'Pazar Araştırma ve Ürün Doğrulama Kriterleri',
}

export const designLabels: TaskFieldLabels = {
  scopeLabel: 'Hedef Ekranlar, Cihaz Türü ve Kullanıcı Akışı',
  scopePlaceholder: 'Örn: Mobil ve Masaüstü görünüm, Bento Grid ekran akışı...',
  paramsLabel: 'Tasarım Sistemi, Renk Paleti ve Etkileşim Parametreleri',
  paramsPlaceholder: 'Örn: Koyu cam görünüm, yardımcı sınıflı bileşenler, mikro etkileşimler...',
  constraintsLabel: 'Ergonomi, Erişilebilirlik ve Çözünürlük Standartları',
}

export const generalLabels: TaskFieldLabels = {
  scopeLabel: 'Görev Hedef Kapsamı ve Modül Tanımı',
  scopePlaceholder: 'Bu görevin uygulanacağı modül, sistem veya hedef kapsam...',
  paramsLabel: 'Özel Parametreler, Ölçütler ve Teknik Girdiler',
  paramsPlaceholder: 'Görevde kullanılacak temel parametreler ve performans kriterleri...',
  constraintsLabel: 'Kalite, Güvenlik ve Operasyonel Kısıtlar',
}

export const priorityModes = [
  { value: 'Standart Otonom Yürütme', icon: '⚡' },
  { value: 'Yüksek Öncelik • Derin Mimari Analiz', icon: '🔥' },
  { value: 'Kritik Görev • Onay Kapılı Yürütme', icon: '🛡️' },
]

/** What somebody has filled in for an agent. */
export interface ConfiguredTask {
  agentName: string
  agentRole: string
  taskTitle: string
  priorityMode: string
  scopeTarget: string
  techParameters: string
  rulesAndConstraints: string
  userCustomData: string
  dmsDocTitle: string
  targetVersion: string
  outputFormat: string
  liveOutputTarget: string
  fieldLabels: TaskFieldLabels
}

/** The prompt that a configured task stands for. Task cards are read back out of this text, so its wording binds. */
export function structuredPrompt(
  task: ConfiguredTask,
  project: { name: string; envStatus: string },
  department: { name: string },
) {
  const { fieldLabels: labels } = task
  const customData = task.userCustomData.trim()
  return [
    '# 🎯 TOVIN YAPILANDIRILMIŞ GÖREV İSTEMİ',
    `- **Proje:** ${project.name} (${project.envStatus})`,
    `- **Departman:** ${department.name}`,
    `- **Görevli Uzman Ajan:** ${task.agentName} (${task.agentRole})`,
    `- **Görev Başlığı:** ${task.taskTitle}`,
    `- **Yürütme & Öncelik Modu:** ${task.priorityMode}`,
    '',
    '## 📋 Göreve Özel Girilen Parametreler ve Veriler',
    `- **${labels.scopeLabel}:** ${task.scopeTarget || 'Belirtilmedi'}`,
    `- **${labels.paramsLabel}:** ${task.techParameters || 'Belirtilmedi'}`,
    `- **${labels.constraintsLabel}:** ${task.rulesAndConstraints || 'Standart kurallar'}`,
    ...(customData ? [`- **Kullanıcı Özel Verileri / Ek Talimatlar:**\n  ${customData}`] : []),
    '',
    '## 🗂️ Entegre DMS & Canlı Çıktı Hedefi',
    `- **DMS Belge Kaydı:** ${task.dmsDocTitle} (${task.targetVersion} • Format: ${task.outputFormat})`,
    `- **Canlı Çıktı Kanalı:** ${task.liveOutputTarget}`,
    '',
    'Lütfen yukarıdaki yapılandırılmış parametrelere göre görevi yürüt, çıktıyı DMS standardında üret ve sonucu raporla.',
  ].join('\n')
}
