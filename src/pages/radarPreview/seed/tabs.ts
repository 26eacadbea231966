export interface Tab {
  key: string
  label: string
  tone?: 'purple' | 'green'
  /** A thin line stands behind it. */
  endsGroup?: boolean
}

export const tabs: Tab[] = [
  { key: 'all', label: '🌐 Tümü (Birleşik Akış)', endsGroup: true },
  { key: 'edu-academy', label: '🎓 Eğitim & Akademi (5)', tone: 'purple' },
  { key: 'lib-library', label: '📚 Kütüphane (6)', tone: 'green', endsGroup: true },
  { key: 'dept-1', label: '1. Keşif & Mimari' },
  { key: 'dept-2', label: '2. Yaratıcı Tasarım' },
  { key: 'dept-3', label: '3. Geliştirme & Test' },
  { key: 'dept-4', label: '4. Siber Güvenlik' },
  { key: 'dept-5', label: '5. DevOps & Dağıtım' },
  { key: 'dept-6', label: '6. Pazarlama & Büyüme' },
  { key: 'dept-7', label: '7. Destek & Sesli AI' },
  { key: 'dept-8', label: '8. Yönetim & Finans', endsGroup: true },
  { key: 'proj-core', label: '⚙️ Tovin Çekirdek' },
  { key: 'proj-kuloterin', label: '🧳 KuloTerin' },
  { key: 'proj-pendro', label: '🫒 Pendro' },
  { key: 'proj-yorun', label: '📚 Tovin Yorun' },
  { key: 'proj-tirun', label: '🏹 Tovin.Tirun' },
  { key: 'proj-holvet', label: '🎯 Tovin.Holvet' },
  { key: 'proj-drv', label: '💼 drevmark' },
]
