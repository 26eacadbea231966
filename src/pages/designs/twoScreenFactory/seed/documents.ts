/*
 * Builds the document store of the factory page, each document with its whole version history.
 * `createDocuments` lists the documents, and the helper `document` joins the description of each
 * with its versions, copies the newest version number up to the document itself and marks that
 * version as current. The order of the arguments alone decides which one is newest, as neither
 * dates nor version numbers are compared. Each call returns new objects. Within this module the
 * names `document` and `Document` stand for the local helper and type and hide the browser's
 * globals.
 */
import type { DmsDocument } from '@/wire/factory'

/**
 * One version by position. All five entries are strings, so the compiler does not notice two that
 * have changed places. The date is text for display, day first, and nothing here parses or sorts
 * by it. The summary tells what changed in this version, unlike the document's own summary, which
 * tells what the document contains. For PRODUCT_REQUIREMENTS.md the versions are given as v2.0,
 * v1.1, v1.0: the document's version becomes 'v2.0', and only the entry at position 0 gets
 * `isCurrent: true`. A new version has to go in front of the others.
 */
type Version = [version: string, author: string, date: string, summary: string, content: string]
/**
 * What has to be written by hand for a document. `Required` makes each picked field mandatory,
 * even one that `DmsDocument` might leave optional. The version and the history are left out
 * because the helper derives them from the versions, of which there must be at least one: with
 * none, reading the first would throw. The assigned agent is independent of who wrote a version:
 * DATABASE_SCHEMA.sql is assigned to 'mete', while its current version names Demir as author.
 */
type Document = Required<Pick<DmsDocument, 'name' | 'dept' | 'icon' | 'assignedAgentId' | 'summary'>>

/** The newest version comes first and is the current one. */
const document = (about: Document, ...versions: Version[]): DmsDocument => ({
  ...about,
  version: versions[0]![0],
  versions: versions.map(([version, author, date, summary, content], at) => ({
    version,
    author,
    date,
    isCurrent: at === 0,
    summary,
    content,
  })),
})

/** The project's document store. */
export const createDocuments = (): DmsDocument[] => [
  document(
    {
      name: 'PRODUCT_REQUIREMENTS.md',
      dept: 'Kapsam',
      icon: '📝',
      assignedAgentId: 'ergin',
      summary: 'İlk sürümün kapsamı, kapsam dışı ve kabul ölçütleri.',
    },
    [
      'v2.0',
      'Ergin',
      '31.10.2026 14:15',
      'Sesli çalışma kapsama alındı.',
      '# Ürün Gereksinimleri v2.0\n\n## Kapsam\n- Sıralı görev hattı\n- Belge deposu\n- Sesli istem\n\n## Kapsam dışı\n- Çoklu şirket hesabı',
    ],
    [
      'v1.1',
      'Kutay',
      '18.10.2026 10:40',
      'Başarı ölçütü netleştirildi.',
      '# Ürün Gereksinimleri v1.1\n\n- Sıralı görev hattı\n- Belge deposu\n\nÖlçüt: ilk görev 3 dakikada başlar.',
    ],
    [
      'v1.0',
      'Ergin',
      '09.10.2026 16:05',
      'İlk kapsam.',
      '# Ürün Gereksinimleri v1.0\n\n- Sıralı görev hattı\n- Belge deposu',
    ],
  ),
  document(
    {
      name: 'COMPETITOR_RADAR.md',
      dept: 'Keşif',
      icon: '📊',
      assignedAgentId: 'gorkem',
      summary: 'Dokuz rakibin fiyatı, gücü ve boş bıraktığı yer.',
    },
    [
      'v1.2',
      'Görkem',
      '24.10.2026 09:20',
      'Fiyat değişiklikleri işlendi.',
      '# Rakip Radarı\n\n9 rakip, 2 fiyat değişikliği.\nBoşluk: Türkçe sesli çalışma.',
    ],
    ['v1.0', 'Görkem', '07.10.2026 11:30', 'İlk tarama.', '# Rakip Radarı\n\n7 rakip incelendi.'],
  ),
  document(
    {
      name: 'IDEA_BOARD.md',
      dept: 'Keşif',
      icon: '💡',
      assignedAgentId: 'kutay',
      summary: 'Fikrin çözdüğü dert, verdiği söz ve ilk ölçüt.',
    },
    [
      'v1.0',
      'Kutay',
      '05.10.2026 15:00',
      'İlk pano.',
      '# Fikir Panosu\n\n- Dert: dağınık iş takibi\n- Vaat: tek ekranda bütün ekip',
    ],
  ),
  document(
    {
      name: 'SYSTEM_ARCHITECTURE.md',
      dept: 'Mimari',
      icon: '🏗️',
      assignedAgentId: 'mete',
      summary: 'Servisler, sınırları ve aralarındaki veri akışı.',
    },
    [
      'v1.1',
      'Mete',
      '20.10.2026 13:45',
      'Kuyruk ayrı servise taşındı.',
      '# Sistem Mimarisi\n\nİstemci ➔ API ➔ Kuyruk ➔ Ajanlar ➔ Belge deposu',
    ],
    ['v1.0', 'Mete', '12.10.2026 17:10', 'İlk çizim.', '# Sistem Mimarisi\n\nİstemci ➔ API ➔ Ajanlar'],
  ),
  document(
    {
      name: 'DATABASE_SCHEMA.sql',
      dept: 'Mimari',
      icon: '🗄️',
      assignedAgentId: 'mete',
      summary: 'Görev, belge ve onay tabloları ile indeksleri.',
    },
    [
      'v1.3',
      'Demir',
      '28.10.2026 11:05',
      'Arama indeksi eklendi.',
      'CREATE TABLE tasks (\n  id TEXT PRIMARY KEY,\n  code TEXT NOT NULL UNIQUE,\n  status TEXT NOT NULL\n);\nCREATE INDEX tasks_by_status ON tasks (status);',
    ],
    [
      'v1.0',
      'Mete',
      '13.10.2026 10:00',
      'İlk şema.',
      'CREATE TABLE tasks (id TEXT PRIMARY KEY, status TEXT NOT NULL);',
    ],
  ),
  document(
    {
      name: 'DESIGN_TOKENS.json',
      dept: 'Tasarım',
      icon: '🎨',
      assignedAgentId: 'isil',
      summary: 'Bütün ekranların kullandığı renk, yazı ve ölçüler.',
    },
    [
      'v2.1',
      'Işıl',
      '29.10.2026 18:25',
      'Dokunma alanları büyütüldü.',
      '{\n  "accent": "#0e7a6d",\n  "radius": 12,\n  "touch": 44,\n  "font": "Inter"\n}',
    ],
  ),
  document(
    {
      name: 'SETUP_REPORT.md',
      dept: 'Geliştirme',
      icon: '🧱',
      assignedAgentId: 'demir',
      summary: 'Deponun, derlemenin ve otomatik denetimlerin durumu.',
    },
    [
      'v1.0',
      'Demir',
      '15.10.2026 12:30',
      'Kurulum tamam.',
      '# Kurulum Raporu\n\n- Derleme: 14 sn\n- Denetimler: yeşil',
    ],
  ),
  document(
    {
      name: 'SPRINT_BACKLOG.md',
      dept: 'Geliştirme',
      icon: '📋',
      assignedAgentId: 'ergin',
      summary: 'Sprint 2 için sıralanmış on iki iş.',
    },
    [
      'v1.0',
      'Ergin',
      '19.10.2026 09:00',
      'Sprint 2 listesi.',
      '# Sprint 2\n\n1. Görev hattı\n2. Önkoşul denetimi\n3. Onay masası',
    ],
  ),
  document(
    {
      name: 'acceptance.test.ts',
      dept: 'Geliştirme',
      icon: '🧪',
      assignedAgentId: 'bora',
      summary: 'Görev hattının kabul ölçütlerini sınayan testler.',
    },
    [
      'v1.0',
      'Bora',
      '21.10.2026 16:50',
      'On sekiz senaryo.',
      "it('önkoşulu bitmeyen görevi işaretler', () => {\n  expect(ready(task)).toBe(false)\n})",
    ],
  ),
  document(
    {
      name: 'frontend_module.vue',
      dept: 'Geliştirme',
      icon: '🖥️',
      assignedAgentId: 'demir',
      summary: 'Görev hattı ekranının ilk sürümü.',
    },
    [
      'v1.0',
      'Damla',
      '30.10.2026 14:40',
      'Ekran servislere bağlandı.',
      '<TaskLine :tasks="tasks" @start="openRunner" />',
    ],
  ),
  document(
    {
      name: 'PACKAGE_AUDIT.json',
      dept: 'Güvenlik',
      icon: '🛡️',
      assignedAgentId: 'bati',
      summary: 'Dış paketlerin açık, lisans ve bakım denetimi.',
    },
    [
      'v1.1',
      'Batı',
      '30.10.2026 08:15',
      'Bakımsız iki paket değişti.',
      '{\n  "packages": 186,\n  "critical": 0,\n  "replaced": 2\n}',
    ],
  ),
  document(
    {
      name: 'PRIVACY_POLICY.md',
      dept: 'Hukuk',
      icon: '⚖️',
      assignedAgentId: 'tugrul',
      summary: 'Toplanan veri, amacı ve saklama süresi.',
    },
    [
      'v1.0',
      'Tuğrul',
      '26.10.2026 13:00',
      'İki dilde ilk metin.',
      '# Gizlilik Politikası\n\nVerileriniz yalnızca hizmet için kullanılır ve istediğinizde silinir.',
    ],
  ),
  document(
    {
      name: 'staging_deploy.log',
      dept: 'Yayınlama',
      icon: '🚀',
      assignedAgentId: 'dogan',
      summary: 'Deneme ortamına son dağıtımın kaydı.',
    },
    ['v1.0', 'Doğan', '31.10.2026 14:09', 'Dağıtım başarılı.', '14:02 build ok\n14:04 deploy ok\n14:09 42/42 passed'],
  ),
]
