/** What a department of every project begins with. Ids and the project's name are added when a project gets its own. */
export interface DepartmentSeed {
  /**
   * Lookup key of the department, with an underscore between words, as in 'satis_destek'.
   * createDesk finds built departments by these same literals, and the category table in files.ts
   * compares them with the deptId of a file. A changed id has to be changed in both places: a miss
   * in createDesk throws, while in files.ts the files silently drop out of the count.
   */
  id: string
  /** Begins the ids of everything that the department holds. */
  code: string
  /**
   * An emoji held as text, not the name of an icon. Some carry a variation selector, so their
   * lengths differ: '🧭' is 2 UTF-16 units and '🛡️' is 3, and cutting the string to a fixed length
   * can break the glyph. The category table in files.ts has its own icon for the same id, so a
   * change here does not reach it.
   */
  icon: string
  /**
   * Full name, worded apart from the category in files.ts with the same id: 'Hukuk, Sözleşme ve
   * Finans' here, 'Hukuk & Finans' there. Approvals copy the name from the built department, but
   * the messages in desk.ts spell out four of these names in their from and to fields. Renaming
   * one of those four means editing the message strings as well.
   */
  name: string
  /**
   * One sentence of Turkish prose about the department's duty. The same words serve every project,
   * so they name no project and speak only of 'the project' or 'the customer' in general. Text
   * that is true of a single project would show up in all the others if it were written here.
   */
  naturalDesc: string
  /**
   * A finished label with the percent sign in front, as Turkish writes it, and a point before the
   * decimals: '%99.99'. Number('%99.99') is NaN, so the sign has to be removed before values are
   * compared or averaged. Metric values such as '%3,2' use a decimal comma instead, so one parser
   * does not fit both.
   */
  uptime: string
  /**
   * The unit is part of the text and follows without a space, as in '12ms', while metric values
   * are written like '42 ms'. The seeds run from 12 to 37, all with two digits, so they happen to
   * sort correctly as text. A one-digit value would not: '9ms' sorts after '12ms'.
   */
  healthLatency: string
  /**
   * A free phrase and not one of a fixed set of states. Each department words it for its own work,
   * such as 'Konteynerler sağlıklı' for the servers or 'Yanıt sırası boş' for customer contact.
   * Code that needs to tell healthy from unhealthy cannot branch on this text and would need a
   * field of its own.
   */
  serviceHealth: string
  /**
   * Corresponds to specialistAgents in MockupDepartment, where every agent also needs a status
   * that the seed does not give. Each department has two to four agents here. The list must hold
   * the agent that document.agentId names, and the agents that createDesk asks for by id, or those
   * references point to nobody.
   */
  agents: AgentSeed[]
  /**
   * Progress in setting up the department itself, kept apart from the tasks of its agents. The
   * strateji steps stand at 100, 100 and 75, while its agents' tasks have percentages of their
   * own. A mean of the steps is (100 + 100 + 75) / 3 = 91.67, so a total shown as a whole percent
   * has to be rounded.
   */
  steps: Work[]
  /**
   * MockupRoutine also requires an id and an active flag, which have to come from whatever builds
   * the department. The schedule is text for reading, such as 'Saat başı' or 'Her gün 07:30', and
   * starts nothing. lastRun is relative ('Bugün 07:30', 'Az önce'), so it reads the same on any
   * day. targetConfig mixes limits, amounts and plain lists, so it cannot be evaluated as a
   * condition.
   */
  routines: { title: string; desc: string; schedule: string; lastRun: string; targetConfig: string }[]
  /**
   * A single document, although MockupDepartment holds an array of them. agentId must be the id of
   * an agent in this same seed; it need not be the first, since pazar_urun names its second agent,
   * 'pazar-prd'. The type is a plain string, so the compiler does not notice a misspelled id.
   * format is a label that may join two kinds with a slash, as in 'SQL/MD', and is not a file
   * extension.
   */
  document: { title: string; format: string; agentId: string; versions: VersionSeed[] }
  /**
   * Supplies what MockupDepartment calls liveOutputTitle and liveOutputSummary. Despite the name,
   * the text is fixed. Several summaries repeat a figure that also stands in metrics: pazarlama
   * says reach 18.400 and click rate %3,2 in both, and guvenlik says 214 in both. Change such a
   * figure in the two places together, or the department contradicts itself.
   */
  live: { title: string; summary: string }
  /**
   * Pairs of label and value, which MockupDepartment holds as objects with those two keys. Both
   * parts are strings because the values carry units, fractions and Turkish number forms: '11 /
   * 12', '48 sn', '18.400'. The point in '18.400' groups thousands, so Number('18.400') would give
   * 18.4 and not eighteen thousand four hundred.
   */
  metrics: [label: string, value: string][]
}

/**
 * Compact form of both an agent's task and a setup step; MockupTask has the same three values as
 * named fields, plus an id. Position carries the meaning: the compiler rejects a number in the
 * first two places but cannot tell a swapped title and desc, since both are strings. progress is a
 * whole percent from 0 to 100, where 0 stands for work not begun, as in 'Fiyat Deneyi'.
 */
type Work = [title: string, desc: string, progress: number]
/**
 * One version of a document, listed oldest first, so the last element is the newest. date is
 * day.month.year as text, which sorts by day and not by time; rely on the list order instead.
 * Version numbers may skip, as from v1.0 to v1.2 in hukuk_finans. content is the version's own
 * text and is not added to the earlier one: the strateji v2.0 no longer lists the first two
 * quarters.
 */
type VersionSeed = [v: string, date: string, summary: string, content: string]
/**
 * Everything about an agent that is the same in every project. MockupAgent adds a status, and
 * there the tasks are objects with ids instead of tuples. The type is not exported, so other
 * modules reach it only through DepartmentSeed, for example as DepartmentSeed['agents'][number].
 */
interface AgentSeed {
  /**
   * Unique over all the departments, not just within one. The part before the hyphen is not always
   * the department's id: 'devreye-sre' belongs to devreye_alma and 'hukuk-mevzuat' to
   * hukuk_finans. Do not derive the department from it. A bare prefix test misleads too, since
   * 'pazar' begins the agent ids of both pazar_urun and pazarlama.
   */
  id: string
  /**
   * An emoji as text, not the address of a picture. It may repeat the icon of the department, as
   * 'strateji-yonetici' does with '🧭', so it cannot serve to tell an agent from its department or
   * as a key in a list.
   */
  avatar: string
  /**
   * Shown name of the agent, which createDesk copies into approvals and threads and puts at the
   * front of a thread's title. An agent called 'Veritabanı Mimarı' whose first task is 'Veritabanı
   * Şeması ve İndeksler' gives 'Veritabanı Mimarı: Veritabanı Şeması ve İndeksler'. The id stays
   * the key for finding the agent, so the name can be reworded without breaking a lookup.
   */
  name: string
  /**
   * Names the field of responsibility, where name says who the agent is: 'SRE Uzmanı' is the name
   * and 'Sunucu ve Konteyner Sorumlusu' the role. It is a noun phrase without a full stop, while
   * roleDesc is a whole sentence that ends with one. Keep the two forms when adding an agent so
   * that the entries read alike.
   */
  roleTitle: string
  roleDesc: string
  /**
   * Must not be empty, although the type allows it: createDesk reads the title of the first task
   * of the agents it refers to, and an empty list would make that read throw. Order matters for
   * the same reason. With 'Günlük Şifreli Yedekleme' in first place, a thread with the database
   * agent would carry that title instead of the schema task.
   */
  tasks: Work[]
}

/**
 * One shared array for the whole module, with ids and codes that are unique among its entries;
 * pazar_urun has the code 'pz' and pazarlama 'pk'. Build new objects from it for each project,
 * because a write to a seed would show in every project built afterwards. The type annotation is
 * needed for the tuples: without it TypeScript would infer a task as an array of string or number,
 * and the order and count of its parts would go unchecked.
 */
export const departmentSeeds: DepartmentSeed[] = [
  {
    id: 'strateji',
    code: 'st',
    icon: '🧭',
    name: 'Strateji ve Yönetim',
    naturalDesc: 'Projenin yönünü, önceliklerini ve karar eşiklerini belirler; kaynakları departmanlara dağıtır.',
    uptime: '%99.99',
    healthLatency: '12ms',
    serviceHealth: 'Karar akışı açık',
    agents: [
      {
        id: 'strateji-yonetici',
        avatar: '🧭',
        name: 'Strateji Yöneticisi',
        roleTitle: 'Yol Haritası ve Öncelik Sorumlusu',
        roleDesc: 'Hedefleri çeyreklere böler, çakışan işleri sıraya koyar ve karar gerektirenleri kurucuya taşır.',
        tasks: [
          ['Yol Haritası ve Çeyrek Hedefleri', 'Dört çeyreğin hedeflerini ölçülebilir sonuçlarla yazar.', 100],
          ['Karar Eşikleri Tablosu', 'Hangi kararın kimin onayını istediğini tutar ve risk düzeyini gösterir.', 100],
          ['Aylık Yönetim Özeti', 'Departman ilerlemelerini tek sayfada toplar.', 75],
        ],
      },
      {
        id: 'strateji-kaynak',
        avatar: '📊',
        name: 'Kaynak Planlayıcı',
        roleTitle: 'Bütçe ve Kapasite Analisti',
        roleDesc: 'Ajan kapasitesini, sunucu maliyetini ve bütçeyi haftalık olarak dengeler.',
        tasks: [
          ['Departman Kapasite Planı', 'Bekleyen işlerin yükünü ajanlara göre dağıtır.', 80],
          ['Bütçe Sapma Raporu', 'Planlanan ve gerçekleşen gideri karşılaştırır, sapmanın nedenini yazar.', 50],
        ],
      },
    ],
    steps: [
      ['Vizyon ve Kapsam Belgesi', 'Ürünün kime, neyi, neden sunduğu yazıldı.', 100],
      ['Karar Yetkileri', 'Onay eşikleri ve yetkililer tanımlandı.', 100],
      ['Gösterge Panosu', 'Haftalık başarı ölçütleri panoya bağlanıyor.', 75],
    ],
    routines: [
      {
        title: 'Sabah Öncelik Taraması',
        desc: 'Gece biten işleri okur ve günün üç önceliğini çıkarır.',
        schedule: 'Her gün 07:30',
        lastRun: 'Bugün 07:30',
        targetConfig: 'En çok 3 öncelik',
      },
      {
        title: 'Haftalık Hedef Kontrolü',
        desc: 'Hedeflerden sapan departmanları işaretler.',
        schedule: 'Pazartesi 09:00',
        lastRun: 'Pazartesi 09:00',
        targetConfig: 'Sapma < %10',
      },
    ],
    document: {
      title: 'Yol Haritası ve Karar Eşikleri',
      format: 'MD',
      agentId: 'strateji-yonetici',
      versions: [
        ['v1.0', '04.09.2026', 'İlk yol haritası', '# Yol Haritası\n\n- Ç1: Çekirdek ürün\n- Ç2: İlk 100 müşteri'],
        [
          'v2.0',
          '12.10.2026',
          'Karar eşikleri eklendi',
          '# Yol Haritası ve Karar Eşikleri\n\n- Ç3: Yeni pazar\n- Ç4: Otonom operasyon\n\n## Eşikler\n- 500 € üzeri gider: kurucu onayı\n- Canlı veritabanı değişikliği: kurucu onayı',
        ],
      ],
    },
    live: { title: 'Yönetim Göstergeleri', summary: 'Üç hedef yolunda, biri izleniyor. Bekleyen iki karar var.' },
    metrics: [
      ['Yoldaki Hedef', '11 / 12'],
      ['Ortalama Karar Süresi', '3 sa 20 dk'],
    ],
  },
  {
    id: 'yazilim',
    code: 'yz',
    icon: '💻',
    name: 'Yazılım, Mimari ve Veritabanı',
    naturalDesc: 'Veri modelini, servisleri ve ekranları kurar; her değişikliği testten geçirerek yayına hazırlar.',
    uptime: '%99.98',
    healthLatency: '24ms',
    serviceHealth: 'Tüm servisler yanıt veriyor',
    agents: [
      {
        id: 'yazilim-db',
        avatar: '🗄️',
        name: 'Veritabanı Mimarı',
        roleTitle: 'Şema, İndeks ve Veri Bütünlüğü Uzmanı',
        roleDesc: 'Tabloları ve ilişkileri tasarlar, yavaş sorguları bulur, veri kaybına izin vermez.',
        tasks: [
          ['Veritabanı Şeması ve İndeksler', 'Tabloları, yabancı anahtarları ve arama indekslerini doğrular.', 100],
          ['Günlük Şifreli Yedekleme', 'Yedekleri şifreler ve geri yüklemeyi her hafta dener.', 85],
        ],
      },
      {
        id: 'yazilim-backend',
        avatar: '⚙️',
        name: 'Backend Mühendisi',
        roleTitle: 'Servis ve API Geliştiricisi',
        roleDesc: 'İş kurallarını servislere döker, sözleşmeleri sürümler ve hataları izlenebilir kılar.',
        tasks: [
          ['API Sözleşmesi ve Doğrulama', 'Her uç noktanın girdi ve yanıt biçimini sabitler.', 100],
          ['Kuyruk ve Yeniden Deneme Akışı', 'Yarım kalan işleri kaybetmeden sürdürür.', 90],
        ],
      },
      {
        id: 'yazilim-frontend',
        avatar: '📱',
        name: 'Arayüz Mühendisi',
        roleTitle: 'Mobil ve Web Ekran Geliştiricisi',
        roleDesc: 'Ekranları küçük telefonlardan geniş monitörlere kadar akıcı ve erişilebilir kurar.',
        tasks: [
          ['Mobil Ekran Akışı', 'Ana yolculuğu tek elle kullanılacak biçimde düzenler.', 85],
          ['Bileşen Kitaplığı', 'Tekrarlanan düğme, kart ve formları tek yerde toplar.', 95],
        ],
      },
      {
        id: 'yazilim-qa',
        avatar: '🧪',
        name: 'Kalite ve Test Uzmanı',
        roleTitle: 'Uçtan Uca Test Sorumlusu',
        roleDesc: 'Kullanıcının yolunu gerçek tarayıcıda yürür, bozulanı yayından önce yakalar.',
        tasks: [
          ['Uçtan Uca Test Senaryoları', 'Kayıt, ödeme ve iade yollarını baştan sona dener.', 65],
          ['Yük Testi', 'Beklenen trafiğin üç katında yanıt sürelerini ölçer.', 75],
        ],
      },
    ],
    steps: [
      ['Depo ve Sürekli Entegrasyon', 'Her değişiklik otomatik derleniyor ve test ediliyor.', 100],
      ['Veri Modeli', 'Ana tablolar ve ilişkiler kuruldu.', 100],
      ['Servis Katmanı', 'İş kurallarının çoğu servislere taşındı.', 80],
      ['Test Kapsamı', 'Kritik yolların testleri yazılıyor.', 45],
    ],
    routines: [
      {
        title: 'Gece Derlemesi ve Testler',
        desc: 'Ana dalı derler, bütün testleri çalıştırır ve kırılanı sahibine yazar.',
        schedule: 'Her gece 02:00',
        lastRun: 'Bugün 02:00',
        targetConfig: 'Kırık test: 0',
      },
      {
        title: 'Yavaş Sorgu Avı',
        desc: 'Eşiği aşan sorguları listeler ve indeks önerir.',
        schedule: 'Her 6 saatte bir',
        lastRun: 'Bugün 12:00',
        targetConfig: 'P95 < 50ms',
      },
    ],
    document: {
      title: 'Veritabanı Şeması ve Mimari Notları',
      format: 'SQL/MD',
      agentId: 'yazilim-db',
      versions: [
        ['v1.0', '09.09.2026', 'İlk şema', '-- Şema\nCREATE TABLE projects (id TEXT PRIMARY KEY, name TEXT NOT NULL);'],
        [
          'v1.1',
          '21.09.2026',
          'Görev tablosu eklendi',
          "-- Şema\nCREATE TABLE tasks (\n  id TEXT PRIMARY KEY,\n  project_id TEXT NOT NULL REFERENCES projects(id),\n  status TEXT NOT NULL DEFAULT 'pending'\n);",
        ],
        [
          'v1.2',
          '18.10.2026',
          'Arama indeksleri eklendi',
          '-- Şema ve indeksler\nCREATE INDEX tasks_by_project ON tasks (project_id, status);\nCREATE INDEX documents_by_words ON documents USING gin (words);',
        ],
      ],
    },
    live: { title: 'Servis Telemetrisi', summary: 'Son yayından beri hata yok; arama yanıtı 18 ms.' },
    metrics: [
      ['P95 Yanıt', '42 ms'],
      ['Geçen Test', '318 / 318'],
    ],
  },
  {
    id: 'devreye_alma',
    code: 'dv',
    icon: '🚀',
    name: 'Devreye Alma ve Sunucu Operasyonları',
    naturalDesc: 'Sürümleri kesintisiz yayına alır, sunucuları izler ve her değişikliğin geri dönüş yolunu açık tutar.',
    uptime: '%99.97',
    healthLatency: '18ms',
    serviceHealth: 'Konteynerler sağlıklı',
    agents: [
      {
        id: 'devreye-sre',
        avatar: '🖥️',
        name: 'SRE Uzmanı',
        roleTitle: 'Sunucu ve Konteyner Sorumlusu',
        roleDesc: 'Sunucuları tanımlı ve tekrarlanabilir tutar, kapasiteyi yükten önce hazırlar.',
        tasks: [
          [
            'Sunucu ve Konteyner Yapılandırması',
            'Servisleri konteynerlere ayırır ve kaynak sınırlarını belirler.',
            100,
          ],
          ['Kesintisiz Sürüm Geçişi', 'Yeni sürümü eskisinin yanında açar ve trafiği adım adım taşır.', 40],
        ],
      },
      {
        id: 'devreye-network',
        avatar: '🌐',
        name: 'Ağ Mühendisi',
        roleTitle: 'Alan Adı, Sertifika ve Yönlendirme Uzmanı',
        roleDesc: 'Alan adlarını, sertifikaları ve iç ağı yönetir; dışarıya yalnızca gerekeni açar.',
        tasks: [
          ['Alan Adı ve Sertifikalar', 'Sertifikaları süresi dolmadan yeniler.', 100],
          ['İç Ağ Ayrımı', 'Veritabanını ve yönetim uçlarını dış ağdan ayırır.', 85],
        ],
      },
      {
        id: 'devreye-uptime',
        avatar: '⏱️',
        name: 'Süreklilik Gözcüsü',
        roleTitle: '7/24 İzleme ve Uyarı Sorumlusu',
        roleDesc: 'Servisleri dışarıdan yoklar, gürültüyü ayıklar ve gerçek arızada doğru kişiyi uyandırır.',
        tasks: [
          ['Uyarı Eşikleri', 'Her servis için anlamlı eşik ve nöbet sırası belirler.', 75],
          ['Durum Sayfası', 'Servis durumunu ve geçmiş kesintileri herkese açık gösterir.', 100],
        ],
      },
    ],
    steps: [
      ['Üretim Sunucusu', 'Sunucu kuruldu ve sertleştirildi.', 100],
      ['Yayın Hattı', 'Tek komutla yayın ve geri dönüş hazır.', 100],
      ['İzleme ve Uyarılar', 'Panolar hazır, nöbet sırası tamamlanıyor.', 65],
      ['Felaket Provası', 'İlk geri yükleme provası planlandı.', 20],
    ],
    routines: [
      {
        title: 'Sağlık Yoklaması',
        desc: 'Bütün servisleri dışarıdan yoklar ve yanıt süresini yazar.',
        schedule: 'Her 60 saniyede bir',
        lastRun: 'Az önce',
        targetConfig: 'Yanıt < 300ms',
      },
      {
        title: 'Şifreli Yedekleme',
        desc: 'Veritabanını ve dosyaları şifreli olarak ayrı diske kopyalar.',
        schedule: 'Her gece 03:00',
        lastRun: 'Bugün 03:00',
        targetConfig: '/backups/',
      },
    ],
    document: {
      title: 'Yayın ve Geri Dönüş Planı',
      format: 'YAML/MD',
      agentId: 'devreye-sre',
      versions: [
        ['v1.0', '15.09.2026', 'İlk yayın planı', '# Yayın Planı\nsteps:\n  - build\n  - deploy\n  - verify'],
        [
          'v1.1',
          '20.10.2026',
          'Geri dönüş adımı eklendi',
          '# Yayın ve Geri Dönüş Planı\nsteps:\n  - build\n  - deploy: { share: 10% }\n  - verify: { minutes: 15 }\n  - rollback: { when: "errors > 1%" }',
        ],
      ],
    },
    live: { title: 'Sunucu Durumu', summary: 'Beş konteyner ayakta, disk kullanımı %41.' },
    metrics: [
      ['Son Yayın', '2 gün önce'],
      ['Geri Dönüş Süresi', '48 sn'],
    ],
  },
  {
    id: 'pazar_urun',
    code: 'pz',
    icon: '🔬',
    name: 'Pazar Araştırma ve Ürün',
    naturalDesc:
      'Kullanıcının derdini, rakipleri ve fiyatı araştırır; bulduklarını uygulanabilir gereksinimlere çevirir.',
    uptime: '%99.95',
    healthLatency: '31ms',
    serviceHealth: 'Araştırma kaynakları açık',
    agents: [
      {
        id: 'pazar-arastirma',
        avatar: '🔬',
        name: 'Pazar Araştırmacısı',
        roleTitle: 'Rakip ve Talep Analisti',
        roleDesc: 'Rakipleri, fiyatları ve kullanıcı yorumlarını karşılaştırır; kanıtsız iddiayı rapora almaz.',
        tasks: [
          ['Rakip ve Fiyat Haritası', 'On iki rakibin sunduğunu, fiyatını ve zayıf yanını çıkarır.', 100],
          ['Kullanıcı Görüşmeleri', 'Yirmi görüşmeyi temalara ayırır.', 75],
        ],
      },
      {
        id: 'pazar-prd',
        avatar: '📝',
        name: 'Ürün Gereksinim Yazarı',
        roleTitle: 'Kapsam ve Kabul Ölçütü Uzmanı',
        roleDesc: 'Fikri, herkesin aynı şeyi anladığı kısa ve sınanabilir gereksinimlere dönüştürür.',
        tasks: [
          ['Gereksinim Belgesi', 'İlk sürümün kapsamını ve kapsam dışını yazar.', 45],
          ['Kabul Ölçütleri', 'Her özelliğin ne zaman bitmiş sayılacağını tanımlar.', 90],
        ],
      },
    ],
    steps: [
      ['Hedef Kitle Tanımı', 'Üç kullanıcı tipi görüşmelerle doğrulandı.', 100],
      ['Değer Önerisi Testi', 'İki anlatım açılış sayfasında deneniyor.', 60],
      ['Fiyat Deneyi', 'Deney tasarımı bekliyor.', 0],
    ],
    routines: [
      {
        title: 'Rakip Değişiklik Takibi',
        desc: 'Rakip fiyat ve duyurularındaki değişiklikleri özetler.',
        schedule: 'Her gün 10:00',
        lastRun: 'Bugün 10:00',
        targetConfig: '12 rakip',
      },
    ],
    document: {
      title: 'Ürün Gereksinim Belgesi',
      format: 'MD',
      agentId: 'pazar-prd',
      versions: [
        [
          'v1.0',
          '02.10.2026',
          'İlk kapsam',
          '# Ürün Gereksinimleri\n\n## Kapsam\n- Kayıt ve giriş\n- Sipariş verme\n\n## Kapsam dışı\n- Çoklu para birimi',
        ],
      ],
    },
    live: { title: 'Pazar Sinyalleri', summary: 'Bu hafta iki rakip fiyat değiştirdi; talep %6 arttı.' },
    metrics: [
      ['İzlenen Rakip', '12'],
      ['Görüşme', '20'],
    ],
  },
  {
    id: 'guvenlik',
    code: 'gv',
    icon: '🛡️',
    name: 'Siber Güvenlik ve Denetim',
    naturalDesc: 'Kodu, paketleri ve erişimleri tarar; açık bulduğunda yayını durdurur ve çözümü takip eder.',
    uptime: '%99.99',
    healthLatency: '15ms',
    serviceHealth: 'Açık bulgu yok',
    agents: [
      {
        id: 'guvenlik-pentest',
        avatar: '🔍',
        name: 'Sızma Testi Uzmanı',
        roleTitle: 'Saldırı Yüzeyi ve Zafiyet Analisti',
        roleDesc: 'Sisteme saldırgan gözüyle bakar ve bulduğu her açığı kanıtıyla yazar.',
        tasks: [
          ['Kod ve Paket Güvenlik Taraması', 'Bilinen açıkları ve zararlı paketleri eler.', 100],
          ['Erişim Denemeleri', 'Yetkisiz bir hesabın nerelere ulaşabildiğini dener.', 90],
        ],
      },
      {
        id: 'guvenlik-secrets',
        avatar: '🔑',
        name: 'Gizli Anahtar Bekçisi',
        roleTitle: 'Parola ve Anahtar Yönetimi Uzmanı',
        roleDesc: 'Anahtarları kasada tutar, düzenli yeniler ve koda sızmasını engeller.',
        tasks: [
          ['Anahtar Kasası', 'Bütün anahtarları koddan kasaya taşır.', 100],
          ['Sızıntı Taraması', 'Her değişikliği gönderilmeden önce tarar.', 95],
        ],
      },
      {
        id: 'guvenlik-compliance',
        avatar: '🛡️',
        name: 'Uyum Denetçisi',
        roleTitle: 'Standart ve Kayıt Denetçisi',
        roleDesc: 'Erişim kayıtlarını ve saklama sürelerini kurallara göre denetler.',
        tasks: [['Erişim Kaydı Denetimi', 'Kimin neye eriştiğini aylık olarak gözden geçirir.', 95]],
      },
    ],
    steps: [
      ['Tehdit Modeli', 'Saldırı yolları ve önlemler çıkarıldı.', 100],
      ['Otomatik Taramalar', 'Her değişiklik taranıyor.', 100],
      ['Olay Müdahale Planı', 'Plan yazıldı, prova bekliyor.', 90],
    ],
    routines: [
      {
        title: 'Zafiyet Taraması',
        desc: 'Paketleri güncel açık listeleriyle karşılaştırır.',
        schedule: 'Her gün 04:00',
        lastRun: 'Bugün 04:00',
        targetConfig: 'Kritik bulgu: 0',
      },
    ],
    document: {
      title: 'Güvenlik Denetim Raporu',
      format: 'PDF/MD',
      agentId: 'guvenlik-pentest',
      versions: [
        ['v1.0', '28.09.2026', 'İlk denetim', '# Güvenlik Denetimi\n\nBulgu: 3 orta, 7 düşük.'],
        [
          'v1.1',
          '24.10.2026',
          'Bulgular kapatıldı',
          '# Güvenlik Denetimi\n\nOrta düzeyli üç bulgu kapatıldı.\nAçık kalan: 1 düşük (oturum süresi).',
        ],
      ],
    },
    live: { title: 'Güvenlik Kalkanı', summary: 'Son 24 saatte 214 istek engellendi, sızıntı yok.' },
    metrics: [
      ['Kritik Bulgu', '0'],
      ['Engellenen İstek', '214'],
    ],
  },
  {
    id: 'tasarim',
    code: 'ts',
    icon: '🎨',
    name: 'Marka, Tasarım ve Görsel Stüdyo',
    naturalDesc: 'Ekranların, markanın ve sunumların aynı dili konuşmasını sağlar.',
    uptime: '%99.96',
    healthLatency: '22ms',
    serviceHealth: 'Stüdyo hazır',
    agents: [
      {
        id: 'tasarim-uiux',
        avatar: '🎨',
        name: 'Arayüz Tasarımcısı',
        roleTitle: 'Ekran Akışı ve Etkileşim Tasarımcısı',
        roleDesc: 'Ekranları önce kullanıcının işi üzerinden düşünür, süsü en sona bırakır.',
        tasks: [
          ['Tasarım Sistemi', 'Renk, yazı ve boşlukları tek kaynakta toplar.', 100],
          ['Ana Ekran Prototipi', 'Ana yolculuğu tıklanabilir olarak gösterir.', 100],
        ],
      },
      {
        id: 'tasarim-marka',
        avatar: '✨',
        name: 'Marka Tasarımcısı',
        roleTitle: 'Kimlik ve Ton Uzmanı',
        roleDesc: 'Logo, renk ve sözün her yerde aynı duyguyu vermesini gözetir.',
        tasks: [
          ['Marka Rehberi', 'Logo kullanımını ve yazı dilini örneklerle anlatır.', 60],
          ['Sosyal Medya Şablonları', 'Üç ölçüde hazır şablon üretir.', 85],
        ],
      },
      {
        id: 'tasarim-sunum',
        avatar: '📽️',
        name: 'Sunum Tasarımcısı',
        roleTitle: 'Yatırımcı ve Satış Sunumu Uzmanı',
        roleDesc: 'Karmaşık konuyu on slaytta anlaşılır kılar.',
        tasks: [['Satış Sunumu', 'Müşterinin sorununu ve çözümü on slaytta anlatır.', 80]],
      },
    ],
    steps: [
      ['Görsel Kimlik', 'Logo, renkler ve yazı tipleri seçildi.', 100],
      ['Ekran Kitaplığı', 'Temel ekranlar çizildi.', 100],
      ['Hareket Dili', 'Geçişler ve küçük tepkiler tasarlanıyor.', 50],
    ],
    routines: [
      {
        title: 'Görsel Tutarlılık Taraması',
        desc: 'Yayındaki ekranları tasarım sistemiyle karşılaştırır.',
        schedule: 'Cuma 16:00',
        lastRun: 'Cuma 16:00',
        targetConfig: 'Sapma < %2',
      },
    ],
    document: {
      title: 'Tasarım Sistemi',
      format: 'HTML/MD',
      agentId: 'tasarim-uiux',
      versions: [
        [
          'v1.0',
          '11.09.2026',
          'Renkler ve yazı tipleri',
          '# Tasarım Sistemi\n\n- Zemin, yüzey, vurgu\n- Başlık ve gövde yazıları',
        ],
        [
          'v2.0',
          '16.10.2026',
          'Bileşenler ve hareket',
          '# Tasarım Sistemi\n\n- 24 bileşen\n- Dokunma alanı en az 44 px\n- Geçişler 150–350 ms',
        ],
      ],
    },
    live: { title: 'Stüdyo Akışı', summary: 'Bugün 14 görsel üretildi, 11 tanesi onaylandı.' },
    metrics: [
      ['Bileşen', '24'],
      ['Onaylanan Görsel', '11 / 14'],
    ],
  },
  {
    id: 'pazarlama',
    code: 'pk',
    icon: '📣',
    name: 'Pazarlama, Sosyal Medya ve Reklam',
    naturalDesc: 'Doğru kişiye doğru sözü ulaştırır; her reklamın geri dönüşünü ölçer.',
    uptime: '%99.94',
    healthLatency: '37ms',
    serviceHealth: 'Yayın takvimi işliyor',
    agents: [
      {
        id: 'pazarlama-sosyal',
        avatar: '📣',
        name: 'Sosyal Medya Editörü',
        roleTitle: 'İçerik Takvimi ve Topluluk Sorumlusu',
        roleDesc: 'Takvimi doldurur, yorumları yanıtlar ve işe yarayan içeriği çoğaltır.',
        tasks: [
          ['Aylık İçerik Takvimi', 'Her kanal için konu, görsel ve yayın saatini planlar.', 85],
          ['Kısa Video Serisi', 'Altı bölümlük tanıtım serisinin metnini yazar.', 65],
        ],
      },
      {
        id: 'pazarlama-reklam',
        avatar: '📈',
        name: 'Reklam Uzmanı',
        roleTitle: 'Kampanya ve Dönüşüm Analisti',
        roleDesc: 'Küçük bütçeyle dener, kazananı büyütür, kaybedeni erken kapatır.',
        tasks: [['Arama Reklamı Denemesi', 'Üç anahtar kelime grubunu iki hafta karşılaştırır.', 35]],
      },
    ],
    steps: [
      ['Kanal Seçimi', 'Dört kanaldan ikisi öne çıktı.', 85],
      ['Ölçüm Altyapısı', 'Dönüşümler kaynağına bağlanıyor.', 50],
      ['İlk Kampanya', 'Metinler hazır, görseller bekliyor.', 15],
    ],
    routines: [
      {
        title: 'Reklam Bütçe Nöbeti',
        desc: 'Günlük bütçeyi aşan kampanyayı durdurur.',
        schedule: 'Saat başı',
        lastRun: 'Bugün 16:00',
        targetConfig: 'Günlük 40 €',
      },
    ],
    document: {
      title: 'İçerik ve Reklam Planı',
      format: 'MD',
      agentId: 'pazarlama-sosyal',
      versions: [
        ['v1.0', '08.10.2026', 'İlk plan', '# İçerik ve Reklam Planı\n\n- Haftada 3 gönderi\n- Ayda 1 kampanya'],
      ],
    },
    live: { title: 'Kampanya Nabzı', summary: 'Erişim 18.400, tıklama oranı %3,2.' },
    metrics: [
      ['Erişim', '18.400'],
      ['Tıklama Oranı', '%3,2'],
    ],
  },
  {
    id: 'satis_destek',
    code: 'sd',
    icon: '🤝',
    name: 'Satış ve Müşteri İletişimi',
    naturalDesc: 'Müşterinin sorusunu yanıtsız bırakmaz; görüşmeyi teklife, teklifi ilişkiye taşır.',
    uptime: '%99.96',
    healthLatency: '29ms',
    serviceHealth: 'Yanıt sırası boş',
    agents: [
      {
        id: 'satis-asistan',
        avatar: '💬',
        name: 'Müşteri Asistanı',
        roleTitle: 'Yazılı Destek ve Bilgilendirme Uzmanı',
        roleDesc: 'Sık sorulanı hemen yanıtlar, zor olanı doğru kişiye özetiyle aktarır.',
        tasks: [
          ['Kurumsal Bülten ve Bilgilendirme', 'Kurumsal müşterilere yenilikleri kısa ve açık anlatır.', 100],
          ['Hazır Yanıt Kitaplığı', 'En sık altmış soruya onaylı yanıt yazar.', 75],
        ],
      },
      {
        id: 'satis-sesli',
        avatar: '📞',
        name: 'Sesli Görüşme Asistanı',
        roleTitle: 'Telefon Karşılama Uzmanı',
        roleDesc: 'Aramaları üç dilde karşılar, not alır ve randevu açar.',
        tasks: [['Karşılama Senaryosu', 'İlk otuz saniyede ihtiyacı anlayan konuşmayı kurar.', 50]],
      },
      {
        id: 'satis-b2b',
        avatar: '💼',
        name: 'Kurumsal Satış Temsilcisi',
        roleTitle: 'Teklif ve Takip Sorumlusu',
        roleDesc: 'Uygun firmaları bulur, teklifi kişiselleştirir ve takibi unutmaz.',
        tasks: [['Teklif Takip Akışı', 'Yanıtsız teklifleri üç nazik adımda izler.', 80]],
      },
    ],
    steps: [
      ['Müşteri Kayıtları', 'Kayıtlar tek yerde toplandı.', 100],
      ['Yanıt Standartları', 'Ton ve süre ölçütleri yazılıyor.', 70],
      ['Telefon Santrali', 'Numara taşıma sürüyor.', 40],
    ],
    routines: [
      {
        title: 'Yanıtsız Mesaj Nöbeti',
        desc: 'İki saattir yanıtlanmayan mesajı öne alır.',
        schedule: 'Her 15 dakikada bir',
        lastRun: 'Bugün 16:15',
        targetConfig: 'Bekleme < 2 saat',
      },
    ],
    document: {
      title: 'Müşteri İletişim Rehberi',
      format: 'MD',
      agentId: 'satis-asistan',
      versions: [
        [
          'v1.0',
          '19.09.2026',
          'Ton ve selamlama',
          '# Müşteri İletişim Rehberi\n\n- Kısa, sıcak, açık\n- Önce çözüm, sonra neden',
        ],
        [
          'v1.1',
          '22.10.2026',
          'Şikâyet akışı eklendi',
          '# Müşteri İletişim Rehberi\n\n## Şikâyet\n1. Anladığını söyle\n2. Ne zaman çözüleceğini yaz\n3. Çözünce haber ver',
        ],
      ],
    },
    live: { title: 'Görüşme Akışı', summary: 'Bugün 37 görüşme, ortalama yanıt 4 dakika.' },
    metrics: [
      ['Ortalama Yanıt', '4 dk'],
      ['Memnuniyet', '4,8 / 5'],
    ],
  },
  {
    id: 'hukuk_finans',
    code: 'hf',
    icon: '⚖️',
    name: 'Hukuk, Sözleşme ve Finans',
    naturalDesc: 'Sözleşmeleri, kişisel veri yükümlülüklerini ve nakit akışını düzende tutar.',
    uptime: '%99.98',
    healthLatency: '20ms',
    serviceHealth: 'Yükümlülükler güncel',
    agents: [
      {
        id: 'hukuk-mevzuat',
        avatar: '⚖️',
        name: 'Mevzuat Danışmanı',
        roleTitle: 'Sözleşme ve Kişisel Veri Uzmanı',
        roleDesc: 'Yeni kuralları izler, sözleşmeleri sade bir dille yazar ve riski önceden söyler.',
        tasks: [
          ['Gizlilik ve Kullanım Koşulları', 'Toplanan veriyi ve saklama süresini açıkça yazar.', 100],
          ['Bayi Sözleşmesi', 'Ödeme, iade ve fesih koşullarını dengeler.', 85],
        ],
      },
      {
        id: 'hukuk-maliyet',
        avatar: '💶',
        name: 'Maliyet Analisti',
        roleTitle: 'Birim Maliyet ve Nakit Akışı Uzmanı',
        roleDesc: 'Her siparişin ne kazandırdığını hesaplar, nakit açığını haftalar önceden görür.',
        tasks: [['Birim Maliyet Tablosu', 'Ürün başına gider ve kârı güncel tutar.', 95]],
      },
    ],
    steps: [
      ['Şirket ve Vergi Kayıtları', 'Kayıtlar tamam.', 100],
      ['Sözleşme Şablonları', 'Son şablon gözden geçiriliyor.', 90],
      ['Nakit Akışı Tahmini', 'Üç aylık tahmin kuruluyor.', 75],
    ],
    routines: [
      {
        title: 'Mevzuat Takibi',
        desc: 'Resmî duyurularda projeyi ilgilendirenleri özetler.',
        schedule: 'Her gün 08:00',
        lastRun: 'Bugün 08:00',
        targetConfig: 'TR, GR, AB',
      },
    ],
    document: {
      title: 'Gizlilik ve Sözleşme Dosyası',
      format: 'PDF/MD',
      agentId: 'hukuk-mevzuat',
      versions: [
        ['v1.0', '23.09.2026', 'İlk metinler', '# Gizlilik ve Sözleşmeler\n\n- Aydınlatma metni\n- Kullanım koşulları'],
        [
          'v1.2',
          '26.10.2026',
          'Saklama süreleri eklendi',
          '# Gizlilik ve Sözleşmeler\n\n## Saklama\n- Sipariş: 10 yıl\n- Destek yazışması: 2 yıl',
        ],
      ],
    },
    live: { title: 'Finans ve Uyum Akışı', summary: 'Bu ayın yükümlülükleri tamam; nakit 7 ay yeterli.' },
    metrics: [
      ['Nakit Yeterliliği', '7 ay'],
      ['Açık Yükümlülük', '0'],
    ],
  },
]
