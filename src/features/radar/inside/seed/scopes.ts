import type { RadarFileRef } from '../window/state/cards'

/** What the scope line calls the scopes. Cards name more of them than there are tabs. */
export const scopeLabels: Record<string, string> = {
  all: 'Tüm Akış & Departmanlar',
  'dept-1': '1. Keşif, Kapsam & Sistem Mimarisi',
  'dept-2': '2. Yaratıcı Medya & Tasarım',
  'dept-3': '3. Geliştirme, Test & İyileştirme',
  'dept-4': '4. Siber Güvenlik, Hukuk & Denetim',
  'dept-5': '5. Yayınlama, DevOps & Mağaza',
  'dept-6': '6. Sosyal Medya, Pazarlama & Büyüme',
  'dept-7': '7. Müşteri Destek, Sesli AI & Satış',
  'dept-8': '8. Yönetim Kurulu, Strateji & Finans',
  'dept-9': '9. Kişisel Asistan, Holding & Operasyon Kokpiti',
  'proj-kuloterin': 'KuloTerin (Topluluk & Ticaret)',
  'proj-pendro': 'Pendro (Artisan Filo, Börek & Baklava)',
  'proj-core': 'Tovin Çekirdek & Altyapı',
  'proj-tirun': 'Tovin.Tirun (Finans & Trading)',
  'proj-holvet': 'Tovin.Holvet (Yapay Zeka & Bilişsel)',
  'proj-yorun': 'Tovin Yorun (Eğitim & Çocuk)',
  'proj-drevmark': 'Drevmark (Premium Detailing)',
  'proj-halcovalabs': 'HalcovaLabs (Nutrasötik & Gıda Takviyesi)',
  'edu-academy': '🎓 Radar Akademi (Udemy & YouTube Yetenek Evrimi)',
  'lib-library': '📚 Radar Kütüphane (Kitaplar, Zihin Haritaları & Strateji)',
}

export const departmentTabs = [
  { id: 'all', label: 'Tümü' },
  { id: 'dept-1', label: '1. Keşif' },
  { id: 'dept-2', label: '2. Tasarım' },
  { id: 'dept-3', label: '3. Geliştirme' },
  { id: 'dept-4', label: '4. Güvenlik' },
  { id: 'dept-5', label: '5. Yayınlama' },
  { id: 'dept-6', label: '6. Pazarlama' },
  { id: 'dept-7', label: '7. Müşteri/Ses' },
  { id: 'dept-8', label: '8. Yönetim' },
]

export const areaTabs = [
  { id: 'all', label: 'Tüm Akış' },
  { id: 'edu-academy', label: '🎓 Radar Akademi' },
  { id: 'lib-library', label: '📚 Radar Kütüphane' },
  { id: 'proj-kuloterin', label: '🧳 KuloTerin' },
  { id: 'proj-pendro', label: '🥟 Pendro' },
  { id: 'proj-tirun', label: '📈 Tovin.Tirun' },
  { id: 'proj-core', label: 'Tovin Çekirdek' },
  { id: 'proj-yorun', label: '👶 Yorun' },
  { id: 'proj-drevmark', label: '💼 drevmark' },
]

export const dailyReport: RadarFileRef = {
  name: 'DAILY_DEPLOYMENT_v1.3.md',
  path: 'docs/DAILY_DEPLOYMENT_v1.3.md',
  badge: 'Rapor',
}

/** Scopes that name their files themselves; those of the others are the files of their cards. */
export const scopeFiles: Record<string, RadarFileRef[]> = {
  all: [
    dailyReport,
    { name: '004_hnsw.sql', path: 'apps/kuloterin/db/migrations/004_hnsw.sql', badge: 'KuloTerin' },
    { name: 'reel_template.json', path: 'apps/pendro/media/reel_template.json', badge: 'Pendro' },
    { name: 'evaluate_strategy.py', path: 'apps/tirun/scripts/evaluate_strategy.py', badge: 'Tirun' },
    { name: 'pre_tool_guard.py', path: 'hooks/security/pre_tool_guard.py', badge: 'Güvenlik' },
    { name: 'server.py', path: 'apps/company/server.py', badge: 'DevOps' },
  ],
  'edu-academy': [
    { name: 'ACADEMY_REPORT_v2.1.md', path: 'docs/ACADEMY_REPORT_v2.1.md', badge: 'Akademi Rapor' },
    { name: 'marketingskills/SKILL.md', path: 'skills/marketingskills/SKILL.md', badge: 'Kreatif Strateji' },
    { name: 'offer-writing/SKILL.md', path: 'skills/offer-writing/SKILL.md', badge: 'Teklif Atölyesi' },
    { name: 'property-testing/SKILL.md', path: 'skills/property-testing/SKILL.md', badge: 'Sağlam Kod' },
    { name: 'reel-code-editor/SKILL.md', path: 'skills/reel-code-editor/SKILL.md', badge: 'Kodla Film' },
  ],
  'lib-library': [
    { name: 'LIBRARY_MINDMAP.md', path: 'docs/LIBRARY_MINDMAP.md', badge: 'Zihin Haritası' },
    { name: 'value_equation.md', path: 'brain/rules/value_equation.md', badge: 'Değer Denklemi' },
    { name: 'smallest_market.md', path: 'brain/rules/smallest_market.md', badge: 'Monopol Kuralı' },
    { name: 'reliable_data.md', path: 'brain/rules/reliable_data.md', badge: 'DDIA Mimari' },
    { name: 'customer_questions.md', path: 'brain/rules/customer_questions.md', badge: 'Müşteri Keşfi' },
  ],
}
