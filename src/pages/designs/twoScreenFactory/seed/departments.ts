/*
 * Builds the departments, groups and tasks of the factory from short hand-written seeds.
 * `createDepartments` holds the seeds as literals, `group` wraps each run of them, and `task`
 * expands every seed into a full `FactoryTask`, filling in ids, substep codes and the defaults for
 * whatever a seed leaves out. A seed without any status therefore describes finished, approved
 * work, and only the exceptions are spelled out. The literals sit inside the function, so each
 * call builds a new tree. Nothing here computes a department's progress from its tasks or checks
 * that the linked task codes exist.
 */
import type { FactoryDepartment, FactoryStatus, FactoryTask } from '@/wire/factory'

/**
 * One step inside a task, written by position to keep the seeds short. The metric is display text
 * and not a number, such as '9 rakip' or '7/11 adım', so nothing here can add it up. Without a
 * third entry the step counts as 'done': in task 2.5 the first step, with two entries, becomes
 * 'done', while the second names 'running' and keeps it.
 */
type Substep = [title: string, metric: string, status?: FactoryStatus]

/**
 * The short form of a task, as written by hand below. Optional fields are those for which `task`
 * has a default or which it leaves out of the result. The shape differs from `FactoryTask` on
 * purpose of brevity alone: `agent` becomes `assignedAgentId`, `file` becomes `expectedFile`, and
 * `tdd` becomes `tddBadge`.
 */
interface TaskSeed {
  /**
   * Identifies the task and is the source of its id and of its substeps' ids and codes. Other
   * tasks refer to it by this dotted form, so changing '1.4' means changing it in each `dependsOn`
   * and `unlocks` list as well. Codes must still differ once the dot is gone: '1.11' and '11.1'
   * would both give 't-111'.
   */
  code: string
  title: string
  desc: string
  /**
   * The lowercase id of the agent, such as 'gorkem'. It is separate from the author in `output`,
   * which is a name for display such as 'Görkem'; neither is derived from the other.
   */
  agent: string
  /**
   * Left out for a finished task, because `task` then puts 'done'. It does not influence the gate,
   * whose status has its own default, so an unfinished task has to set both: 2.5 is 'running' and
   * its gate is 'waiting'.
   */
  status?: FactoryStatus
  /**
   * Codes of the tasks this one needs, in the dotted form and not as ids: '1.1', never 't-11'.
   * Left out, it becomes an empty list, as for 1.1, which starts the line. Readers of the finished
   * task thus get an array in either case.
   */
  dependsOn?: string[]
  /**
   * Codes of the tasks this one opens. The list is written by hand and is neither derived from the
   * `dependsOn` of other tasks nor compared with it, so a changed link has to be considered at
   * both ends. Task 7.2 ends the line and leaves it out, which gives an empty list.
   */
  unlocks?: string[]
  /**
   * Used twice: as the file the task is expected to deliver and, once there is an output, as the
   * name of that document. The two names therefore cannot drift apart.
   */
  file: string
  /** The document that the task has produced: its author and its text. */
  output?: [author: string, content: string]
  /**
   * The approval that belongs to the task: what is approved, by whom, and how it stands. The
   * approver is display text and may name two people, as in 'Mete & Demir'. Without a third entry
   * the status becomes 'approved'. It is typed as a plain string, unlike a task's status, so the
   * compiler does not catch a misspelt 'waiting' or 'locked'.
   */
  gate: [title: string, approver: string, status?: string]
  /** The gate stands open: nobody has to pass it. */
  isFree?: boolean
  /**
   * Borrows its type from the field it ends up in, so the badge's text and colour follow any
   * change to `FactoryTask` without a second definition here. Only the three tasks of group g-2b
   * carry one.
   */
  tdd?: FactoryTask['tddBadge']
  /**
   * Order matters, since position decides each step's letter and id. Inserting a step at the front
   * renames all those after it.
   */
  substeps?: Substep[]
}

/**
 * Supplies the letter after the task's code, by position: the first substep of 3.2 is '3.2a' and
 * its fourth '3.2d'. Eight letters allow eight substeps per task; a ninth would read past the end
 * of the string and get 'undefined' in its code. The longest list here has four.
 */
const letters = 'abcdefgh'

/**
 * Expands one seed into the task the pages work with. The parameter takes out the fields that are
 * renamed or reshaped and leaves title, description, status and links in `seed`. Title and status
 * have to stay there, because the gate has fields of the same names, which the body declares as
 * its own variables. For 1.1 the result has id 't-11', status 'done', no needed tasks, a gate that
 * is required and approved, and substeps 's-111' and 's-112' with the codes '1.1a' and '1.1b'.
 */
function task({ code, agent, file, output, gate, isFree, tdd, substeps, ...seed }: TaskSeed): FactoryTask {
  // Given a string, `replace` removes just the first dot, which is enough for codes of two parts:
  // '2.5' becomes '25', used in 't-25' and, with the substep's position counted from one, in
  // 's-251' and 's-252'.
  const digits = code.replace('.', '')
  // From here on, `title` and `status` mean the gate's; the task's own are read through `seed`.
  // The default applies only where the third entry is missing. Task 2.7 names 'locked' and keeps
  // it, although its gate is free: `isFree` just turns `required` to false, and the gate still
  // carries its title, approver and status.
  const [title, approver, status = 'approved'] = gate
  // Absent parts are treated in two ways. Missing links become empty lists and a missing output
  // becomes null, so those keys are always there. The badge and the substeps are spread in only
  // when given, because spreading undefined adds nothing, so a task without them lacks the key
  // altogether. Task 4.3 shows that a finished task may have no document: it is 'done' with a null
  // `outputDoc`.
  return {
    id: `t-${digits}`,
    code,
    title: seed.title,
    desc: seed.desc,
    status: seed.status ?? 'done',
    ...(tdd && { tddBadge: tdd }),
    assignedAgentId: agent,
    dependsOn: seed.dependsOn ?? [],
    unlocks: seed.unlocks ?? [],
    expectedFile: file,
    outputDoc: output ? { name: file, author: output[0], content: output[1] } : null,
    approvalGate: { required: !isFree, title, approver, status },
    ...(substeps && {
      substeps: substeps.map(([name, metric, state = 'done'], at) => ({
        id: `s-${digits}${at + 1}`,
        code: `${code}${letters[at]}`,
        title: name,
        status: state,
        metric,
      })),
    }),
  }
}

/**
 * Wraps seeds into a group and expands them in the given order. The last character of the id
 * becomes the visible code, so 'g-2b' reads 'Grup B'. Ids therefore have to end in the group's
 * letter, and an empty id would throw, as it has no last character. The visible code repeats
 * between departments: 'g-1a' and 'g-2a' are both 'Grup A', and only the id tells them apart.
 */
const group = (id: string, title: string, tasks: TaskSeed[]) => ({
  id,
  code: `Grup ${id.at(-1)!.toUpperCase()}`,
  title,
  tasks: tasks.map(task),
})

/** Seven departments on one line: what each task needs, what it opens, and who carries it. */
export const createDepartments = (): FactoryDepartment[] => [
  {
    id: 'dept-scope',
    name: '1. Keşif, Kapsam & Mimari',
    icon: '🧭',
    progress: 100,
    description: 'Fikri pazarla sınar, kapsamı yazar ve ürünün çatısını kurar.',
    groups: [
      group('g-1a', 'Keşif ve Pazar Radarı', [
        {
          code: '1.1',
          title: 'Fikir Panosu ve Hedef Kitle',
          desc: 'Kurucunun fikrini kullanıcı derdine, vaadine ve ilk ölçüte böler.',
          agent: 'kutay',
          unlocks: ['1.2', '1.3'],
          file: 'IDEA_BOARD.md',
          output: ['Kutay', '# Fikir Panosu\n\n- Dert: dağınık iş takibi\n- Vaat: tek ekranda bütün ekip'],
          gate: ['Fikir Onayı', 'Orvel (Kurucu)'],
          substeps: [
            ['Kullanıcı derdini üç cümlede yazma', '3 dert'],
            ['İlk başarı ölçütünü seçme', '1 ölçüt'],
          ],
        },
        {
          code: '1.2',
          title: 'Rakip Radarı',
          desc: 'Benzer ürünlerin fiyatını, gücünü ve boş bıraktığı yeri çıkarır.',
          agent: 'gorkem',
          dependsOn: ['1.1'],
          unlocks: ['1.4'],
          file: 'COMPETITOR_RADAR.md',
          output: ['Görkem', '# Rakip Radarı\n\n9 rakip incelendi.\nBoşluk: Türkçe ve sesli çalışma.'],
          gate: ['Pazar Onayı', 'Kutay (Strateji)'],
          substeps: [
            ['Fiyat ve paket karşılaştırması', '9 rakip'],
            ['Kullanıcı yorumlarından şikâyet çıkarma', '214 yorum'],
          ],
        },
        {
          code: '1.3',
          title: 'Değer Önerisi ve Mesaj',
          desc: 'Ürünün neden seçileceğini bir cümlede anlatır ve sınar.',
          agent: 'kutay',
          dependsOn: ['1.1'],
          unlocks: ['1.4'],
          file: 'VALUE_PROPOSITION.md',
          output: ['Kutay', '# Değer Önerisi\n\nEkibin uyurken de çalışan hâli.'],
          gate: ['Mesaj Onayı', 'Orvel (Kurucu)'],
        },
      ]),
      group('g-1b', 'Kapsam ve Kurallar', [
        {
          code: '1.4',
          title: 'Gereksinim Belgesi',
          desc: 'İlk sürümde ne olduğunu, ne olmadığını ve kabul ölçütlerini yazar.',
          agent: 'ergin',
          dependsOn: ['1.2', '1.3'],
          unlocks: ['1.5', '1.6', '1.8'],
          file: 'PRODUCT_REQUIREMENTS.md',
          output: ['Ergin', '# Ürün Gereksinimleri\n\n14 özellik kapsamda, 6 özellik sonraya bırakıldı.'],
          gate: ['Kapsam Onayı', 'Orvel (Kurucu)'],
        },
        {
          code: '1.5',
          title: 'Hukuki Sınırlar',
          desc: 'Kişisel veri, sözleşme ve lisans sınırlarını baştan belirler.',
          agent: 'tugrul',
          dependsOn: ['1.4'],
          unlocks: ['1.6'],
          file: 'LEGAL_BOUNDARIES.md',
          output: ['Tuğrul', '# Hukuki Sınırlar\n\n- Açık rıza kaydı\n- Veri AB sınırları içinde'],
          gate: ['Hukuk Onayı', 'Tuğrul (Hukuk)'],
        },
      ]),
      group('g-1c', 'Mimari ve Tasarım Stüdyosu', [
        {
          code: '1.6',
          title: 'Mimari Taslak',
          desc: 'Servisleri, sınırları ve veri akışını tek çizimde toplar.',
          agent: 'mete',
          dependsOn: ['1.4', '1.5'],
          unlocks: ['1.7', '2.1'],
          file: 'SYSTEM_ARCHITECTURE.md',
          output: ['Mete', '# Sistem Mimarisi\n\nİstemci ➔ API ➔ Kuyruk ➔ Ajanlar ➔ Belge deposu'],
          gate: ['Mimari Onayı', 'Mete & Demir'],
        },
        {
          code: '1.7',
          title: 'Veritabanı Şeması',
          desc: 'Tabloları, ilişkileri ve arama indekslerini kurar.',
          agent: 'mete',
          dependsOn: ['1.6'],
          unlocks: ['2.1', '2.3'],
          file: 'DATABASE_SCHEMA.sql',
          output: ['Mete', 'CREATE TABLE tasks (id TEXT PRIMARY KEY, status TEXT NOT NULL);'],
          gate: ['Şema Onayı', 'Demir (Backend)'],
        },
        {
          code: '1.8',
          title: 'Tasarım Dili',
          desc: 'Renk, yazı ve boşlukları bütün ekranların kullanacağı değerlere çevirir.',
          agent: 'isil',
          dependsOn: ['1.4', '1.6'],
          unlocks: ['2.5'],
          file: 'DESIGN_TOKENS.json',
          output: ['Işıl', '{ "radius": 12, "accent": "#0e7a6d", "font": "Inter" }'],
          gate: ['Görsel Onay', 'Orvel (Kurucu)'],
        },
      ]),
    ],
  },
  {
    id: 'dept-dev',
    name: '2. Geliştirme',
    icon: '⚙️',
    progress: 75,
    description: 'Önce testi yazar, sonra onu geçen en sade kodu, en son düzeni.',
    groups: [
      group('g-2a', 'Sprint Planı ve İskelet', [
        {
          code: '2.1',
          title: 'Proje İskeleti',
          desc: 'Depoyu, derlemeyi ve her değişiklikte çalışan denetimleri hazırlar.',
          agent: 'demir',
          dependsOn: ['1.6', '1.7'],
          unlocks: ['2.2'],
          file: 'SETUP_REPORT.md',
          output: ['Demir', '# Kurulum Raporu\n\nDerleme 14 sn, denetimler yeşil.'],
          gate: ['İskelet Onayı', 'Mete (Mimari)'],
        },
        {
          code: '2.2',
          title: 'Sprint İş Listesi',
          desc: 'Gereksinimleri birer günlük, sınanabilir işlere böler.',
          agent: 'ergin',
          dependsOn: ['1.4', '2.1'],
          unlocks: ['2.3'],
          file: 'SPRINT_BACKLOG.md',
          output: ['Ergin', '# Sprint 2\n\n12 iş, 21 puan. Öncelik: görev hattı.'],
          gate: ['Sprint Onayı', 'Kutay (Strateji)'],
        },
      ]),
      group('g-2b', 'Aktif Test Öncelikli Sprint', [
        {
          code: '2.3',
          title: 'Testlerin Yazılması',
          desc: 'Kabul ölçütlerini, kod yokken başarısız olan testlere çevirir.',
          agent: 'bora',
          dependsOn: ['2.2', '1.7'],
          unlocks: ['2.4'],
          file: 'acceptance.test.ts',
          output: ['Bora', "it('görevi sırayla başlatır', () => { … })"],
          gate: ['Test Onayı', 'Bora (Kalite)'],
          tdd: { text: 'RED / SPECS', color: 'rose' },
          substeps: [
            ['Kabul ölçütlerini senaryoya çevirme', '18 senaryo'],
            ['Testlerin doğru nedenle kırıldığını görme', '18 kırmızı'],
          ],
        },
        {
          code: '2.4',
          title: 'Kodun Yazılması',
          desc: 'Testleri geçen en sade çözümü kurar.',
          agent: 'demir',
          dependsOn: ['2.3'],
          unlocks: ['2.5', '3.1', '3.2'],
          file: 'task_line.ts',
          output: ['Demir', 'export const next = (task) => task.unlocks[0]'],
          gate: ['Kod Onayı', 'Bora (Kalite)'],
          tdd: { text: 'GREEN / PASS', color: 'green' },
          substeps: [
            ['İş kurallarını yazma', '18/18 yeşil'],
            ['Hata yollarını kapatma', '0 açık yol'],
          ],
        },
        {
          code: '2.5',
          title: 'Arayüz ve Düzenleme',
          desc: 'Ekranı bağlar, tekrarları temizler, testleri yeşil tutar.',
          agent: 'damla',
          status: 'running',
          dependsOn: ['2.4', '1.8'],
          unlocks: ['2.6'],
          file: 'frontend_module.vue',
          gate: ['Ekran Onayı', 'Işıl (Tasarım)', 'waiting'],
          tdd: { text: 'REFACTOR / UI', color: 'cyan' },
          substeps: [
            ['Ekranı tasarım diline bağlama', '24 bileşen'],
            ['Telefonda uçtan uca deneme', '7/11 adım', 'running'],
          ],
        },
      ]),
      group('g-2c', 'Sprint Kapanışı ve Kalite Kapısı', [
        {
          code: '2.6',
          title: 'Denetim ve Birleştirme İzni',
          desc: 'Gereksiz kodu ayıklar, incelemeyi tamamlar ve birleştirme izni ister.',
          agent: 'bora',
          status: 'waiting_approval',
          dependsOn: ['2.5'],
          unlocks: ['2.7', '4.1'],
          file: 'LEAN_AUDIT.md',
          gate: ['Birleştirme Onayı', 'Orvel (Kurucu)', 'waiting'],
        },
        {
          code: '2.7',
          title: 'Sprint Özeti',
          desc: 'Biteni, kalanı ve öğrenileni bir sayfada toplar.',
          agent: 'demir',
          status: 'pending',
          dependsOn: ['2.6'],
          unlocks: ['4.1'],
          file: 'SPRINT_SUMMARY.md',
          gate: ['Özet Paylaşımı', 'Ergin (Ürün)', 'locked'],
          isFree: true,
        },
      ]),
    ],
  },
  {
    id: 'dept-sec',
    name: '3. Güvenlik & Hukuk',
    icon: '🛡️',
    progress: 90,
    description: 'Açıkları, sızıntıları ve hukuki riskleri yayından önce kapatır.',
    groups: [
      group('g-3a', 'Siber Güvenlik ve Paket Taraması', [
        {
          code: '3.1',
          title: 'Gizli Anahtar Taraması',
          desc: 'Kodda ve geçmişinde unutulmuş parola ve anahtar arar.',
          agent: 'pars',
          dependsOn: ['2.4'],
          unlocks: ['4.1'],
          file: 'SECRET_SCAN.json',
          output: ['Pars', '{ "commits": 412, "findings": 0 }'],
          gate: ['Sızıntı Onayı', 'Pars (Güvenlik)'],
          substeps: [
            ['Depo geçmişini tarama', '412 kayıt'],
            ['Anahtarları kasaya taşıma', '9 anahtar'],
          ],
        },
        {
          code: '3.2',
          title: 'Paket ve Zafiyet Denetimi',
          desc: 'Dış paketleri bilinen açıklar, lisans ve bakım durumu için eler.',
          agent: 'bati',
          dependsOn: ['2.4'],
          unlocks: ['4.1'],
          file: 'PACKAGE_AUDIT.json',
          output: ['Batı', '{ "packages": 186, "critical": 0, "replaced": 2 }'],
          gate: ['Güvenlik Onayı', 'Batı & Pars'],
          substeps: [
            ['Bilinen açık taraması', '0 kritik'],
            ['Lisans uyumu', '186/186'],
            ['Bakımsız paketleri değiştirme', '2 paket'],
            ['Kurulum betiklerini inceleme', '11 betik'],
          ],
        },
      ]),
      group('g-3b', 'Hukuk ve Mevzuat Uyumu', [
        {
          code: '3.3',
          title: 'Gizlilik Politikası',
          desc: 'Toplanan veriyi, amacını ve saklama süresini açık bir dille yazar.',
          agent: 'tugrul',
          dependsOn: ['1.4', '1.5'],
          unlocks: ['4.2'],
          file: 'PRIVACY_POLICY.md',
          output: ['Tuğrul', '# Gizlilik Politikası\n\nVerileriniz yalnızca hizmet için kullanılır.'],
          gate: ['Uyum Onayı', 'Tuğrul (Hukuk)'],
          substeps: [
            ['Veri envanteri', '23 alan'],
            ['Aydınlatma metni', 'TR / EL'],
          ],
        },
      ]),
    ],
  },
  {
    id: 'dept-ops',
    name: '4. Yayınlama & Operasyon',
    icon: '🚀',
    progress: 80,
    description: 'Sürümü deneme ortamından canlıya taşır ve gece gündüz izler.',
    groups: [
      group('g-4a', 'Staging ve Kalite', [
        {
          code: '4.1',
          title: 'Staging Dağıtımı',
          desc: 'Sürümü canlının eşi olan ortamda açar ve baştan sona dener.',
          agent: 'dogan',
          dependsOn: ['2.6', '3.1', '3.2'],
          unlocks: ['4.2'],
          file: 'staging_deploy.log',
          output: ['Doğan', '14:02 build ok\n14:04 deploy ok\n14:09 42/42 passed'],
          gate: ['Staging Onayı', 'Bora (Kalite)'],
          substeps: [
            ['Veritabanı geçişi provası', '38 sn'],
            ['Uçtan uca deneme', '42/42'],
          ],
        },
      ]),
      group('g-4b', 'Canlı Yayın ve 7/24 Nöbet', [
        {
          code: '4.2',
          title: 'Canlı Yayın',
          desc: 'Trafiği yeni sürüme adım adım, geri dönüş yolu açıkken taşır.',
          agent: 'dogan',
          dependsOn: ['4.1', '3.3'],
          unlocks: ['4.3', '5.1', '6.1'],
          file: 'RELEASE_NOTES.md',
          output: ['Doğan', '# Sürüm 1.0\n\nKesinti: 0 sn. Geri dönüş: hazır.'],
          gate: ['Canlıya Alma Onayı', 'Orvel (Kurucu)'],
        },
        {
          code: '4.3',
          title: 'Nöbet ve Uyarılar',
          desc: 'Servisleri dışarıdan yoklar, gerçek arızada doğru kişiyi uyarır.',
          agent: 'dogan',
          dependsOn: ['4.2'],
          unlocks: ['7.1'],
          file: 'watchdog_config.json',
          gate: ['Otomatik Geçiş', 'Doğan (Operasyon)'],
          isFree: true,
          substeps: [
            ['Uyarı eşikleri', '12 eşik'],
            ['Gece nöbeti provası', '4 dk yanıt'],
          ],
        },
      ]),
    ],
  },
  {
    id: 'dept-mkt',
    name: '5. Pazarlama',
    icon: '📣',
    progress: 60,
    description: 'Ürünü doğru kişinin önüne, doğru sözle çıkarır.',
    groups: [
      group('g-5a', 'Marka ve İçerik Motoru', [
        {
          code: '5.1',
          title: 'Lansman İçerikleri',
          desc: 'Tanıtım metinlerini, görselleri ve yayın takvimini hazırlar.',
          agent: 'ulas',
          dependsOn: ['1.1', '1.2', '4.2'],
          unlocks: ['5.2'],
          file: 'LAUNCH_CONTENT.md',
          output: ['Ulaş', '# Lansman\n\n12 gönderi, 3 kısa video, 1 bülten.'],
          gate: ['İçerik Onayı', 'Orvel (Kurucu)'],
          substeps: [
            ['Ana mesajı üç kanala uyarlama', '3 kanal'],
            ['Yayın takvimi', '4 hafta'],
          ],
        },
        {
          code: '5.2',
          title: 'Arama Görünürlüğü',
          desc: 'Sayfaları insanların sorduğu sorulara yanıt verecek biçimde düzenler.',
          agent: 'gokmen',
          status: 'running',
          dependsOn: ['5.1', '4.2'],
          unlocks: ['6.1'],
          file: 'SEO_REPORT.md',
          gate: ['Yayın Bildirimi', 'Ulaş (İçerik)', 'waiting'],
          isFree: true,
        },
      ]),
    ],
  },
  {
    id: 'dept-crm',
    name: '6. Müşteri İlişkileri',
    icon: '🤝',
    progress: 70,
    description: 'Her soruyu karşılar, her aramayı bir sonuca bağlar.',
    groups: [
      group('g-6a', 'Karşılama ve Sesli Asistan', [
        {
          code: '6.1',
          title: 'Destek Bilgi Tabanı',
          desc: 'Sık sorulan soruları onaylı ve kaynağı belli yanıtlara bağlar.',
          agent: 'deniz',
          dependsOn: ['1.4', '4.2'],
          unlocks: ['6.2'],
          file: 'SUPPORT_KNOWLEDGE.md',
          output: ['Deniz', '# Bilgi Tabanı\n\n64 soru, 64 onaylı yanıt.'],
          gate: ['Yanıt Onayı', 'Ergin (Ürün)'],
        },
        {
          code: '6.2',
          title: 'Sesli Karşılama',
          desc: 'Aramaları üç dilde karşılar, not alır ve randevu açar.',
          agent: 'koray',
          dependsOn: ['6.1'],
          unlocks: ['7.1'],
          file: 'VOICE_SCRIPT.md',
          output: ['Koray', '# Karşılama\n\n"Merhaba, size nasıl yardımcı olabilirim?"'],
          gate: ['Ses Onayı', 'Deniz (Müşteri)'],
        },
      ]),
    ],
  },
  {
    id: 'dept-mgmt',
    name: '7. Yönetim',
    icon: '🏛️',
    progress: 85,
    description: 'Sonuçları okur, eşikleri koyar ve sıradaki hedefi seçer.',
    groups: [
      group('g-7a', 'Strateji ve Karar Eşikleri', [
        {
          code: '7.1',
          title: 'Sonuç Değerlendirmesi',
          desc: 'İlk haftaların verisini hedeflerle karşılaştırır.',
          agent: 'kutay',
          dependsOn: ['4.2', '4.3', '6.2'],
          unlocks: ['7.2'],
          file: 'OUTCOME_REVIEW.md',
          output: ['Kutay', '# Değerlendirme\n\nHedefin %112 üstünde kayıt.'],
          gate: ['Yönetim Onayı', 'Orvel (Kurucu)'],
        },
        {
          code: '7.2',
          title: 'Bütçe ve Karar Eşikleri',
          desc: 'Hangi harcamanın kimin onayını istediğini yeniden belirler.',
          agent: 'oguz',
          dependsOn: ['7.1'],
          file: 'BUDGET_THRESHOLDS.md',
          output: ['Oğuz', '# Eşikler\n\n500 € üzeri: kurucu onayı.'],
          gate: ['Bütçe Onayı', 'Orvel & Oğuz'],
        },
      ]),
    ],
  },
]
