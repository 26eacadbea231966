import type { ProjectCatalogEntry, ProjectFeature } from './records'

/** What there is to allow until the server has named its projects. */
export const builtInProjects: ProjectCatalogEntry[] = [
  { id: 'tovin', name: 'Tovin (Ana Sistem & Sohbet)', icon: '⚡' },
  { id: 'yorun', name: 'Tovin Yorun (Çift Dilli Eğitim)', icon: '🦉' },
  { id: 'ssh', name: 'Tovin.SSH (Terminal)', icon: '🖥️' },
  { id: 'pendro', name: 'Pendro', icon: '🥐' },
  { id: 'drevmark', name: 'Drevmark', icon: '🚗' },
  { id: 'holvet', name: 'Tovin.Holvet', icon: '🤖' },
  { id: 'tirun', name: 'Tovin.Tirun (Kuant)', icon: '💹' },
  { id: 'kuloterin', name: 'KuloTerin', icon: '🧳' },
]

/** The modules of the main application. */
export const tovinModulesCatalog: ProjectFeature[] = [
  { id: 'chat', name: 'Sohbet & İstem Gönderme', icon: '💬', desc: 'Ajanlarla sohbet ve istem çalıştırma' },
  {
    id: 'duvivoz',
    name: 'Repo Lab & Girişim Yaratım Alanı',
    icon: '🧪',
    desc: 'Reels/Not analizi ve repo uyumluluk matrisi',
  },
  {
    id: 'terminal',
    name: 'Terminal & Sunucu Komutları',
    icon: '🖥️',
    desc: 'Doğrudan konsol ve sistem araçları',
  },
  {
    id: 'connections_skills',
    name: 'Bağlantılar, GitHub & Yetenekler',
    icon: '🔌',
    desc: 'GitHub, hesap havuzu ve ajan yetenekleri',
  },
  {
    id: 'admin_panel',
    name: 'Kullanıcı & Cihaz Yönetimi (Admin)',
    icon: '👥',
    desc: 'Kullanıcı, şifre ve yetki yönetimi',
  },
]

/** The lessons of the learning app. */
export const yorunSubjectsCatalog = [
  { id: 'history', name: 'Tarih (Ιστορία)', icon: '🏛️' },
  { id: 'greek_lang', name: 'Yunanca Dil (Γλώσσα)', icon: '🇬🇷' },
  { id: 'math', name: 'Matematik (Μαθηματικά)', icon: '📐' },
  { id: 'environment', name: 'Çevre (Μελέτη Περιβάλλοντος)', icon: '🌿' },
]

const yorunFeatures: ProjectFeature[] = [
  ...yorunSubjectsCatalog.map((subject) => ({
    ...subject,
    desc: 'Tovin Yorun müfredat dersi ve alıştırmaları',
  })),
  { id: 'student_panel', name: 'Öğrenci Paneli', icon: '🎒', desc: 'Ders çalışma, soru ve sınav arayüzü' },
  {
    id: 'parent_panel',
    name: 'Ebeveyn & Gözetim Paneli',
    icon: '👨‍👧',
    desc: 'İlerleme raporları ve veli denetimi',
  },
]

const otherFeatures: ProjectFeature[] = [
  { id: 'access', name: 'Genel Erişim', icon: '🔑', desc: 'Uygulamaya giriş ve temel görünüm izni' },
  {
    id: 'chat',
    name: 'Sohbet & İstem Gönderimi',
    icon: '💬',
    desc: 'Ajan etkileşimi ve istem gönderme yetkisi',
  },
  {
    id: 'view_data',
    name: 'Veri & Analiz Görüntüleme',
    icon: '📊',
    desc: 'Raporları, tabloları ve çıktıları inceleme',
  },
  {
    id: 'edit_data',
    name: 'Veri Düzenleme & İşlem',
    icon: '✏️',
    desc: 'Kayıt ekleme, düzenleme ve işlem yürütme',
  },
  { id: 'admin', name: 'Modül Yönetimi', icon: '⚙️', desc: 'Uygulama ayarları ve gelişmiş yetkiler' },
]

const projectNotes: Partial<Record<string, string>> = {
  tovin: 'Çekirdek yapay zeka fabrikası, sohbet motoru, terminal ve sistem araçları',
  yorun: 'Çift dilli eğitim, öğrenci/ebeveyn panelleri ve ders müfredatları',
  ssh: 'Bağımsız acil kurtarma terminali ve SSH komut konsolu',
  pendro: 'Gastronomi, börek & baklava B2B/B2C sipariş ve üretim platformu',
  drevmark: 'Mühendislik, araç ve kurumsal operasyon portföyü',
  holvet: 'Sesli ve proaktif kişisel/iş asistanı ve izole VPS yönetimi',
  tirun: 'Kripto, borsa ve emtia kuant algoritmik ticaret motoru',
  kuloterin: 'Avrupa Türk topluluğu, esnaf rehberi ve pazar yeri',
}

/** What a project is, in a few words. */
export const getProjectSubDesc = (projectId: string) => projectNotes[projectId] ?? 'Bağlı ekosistem projesi'

export const allModules = tovinModulesCatalog.map(({ id }) => id)
export const allSubjects = yorunSubjectsCatalog.map(({ id }) => id)

/** What can be allowed within a project: the main application and the learning app have features of their own. */
export function getProjectFeatures(projectId: string): ProjectFeature[] {
  if (projectId === 'tovin') return tovinModulesCatalog
  return projectId === 'yorun' ? yorunFeatures : otherFeatures
}
