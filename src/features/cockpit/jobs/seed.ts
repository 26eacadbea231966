/*
 * Builds the library's starting jobs by joining two sources. The rows here hold what is particular
 * to a job, such as its name, version, note and team, while jobFiles holds the written sections
 * under a JobId. libraryJobs sends each row through libraryJob, which looks up the sections, lets
 * the row's own inputs and steps win, and spells the short tuples out as named objects. Every call
 * makes new job objects, and that matters because the library and the radar intake write into
 * them. The path made from the JobId is what a later find is matched against.
 */
import { jobPath, numbered, type JobFile } from '@/text/jobFiles/jobFile'
import { jobFiles, type JobId } from '@/text/jobFiles/seed'
import type { Tone } from '@/ui/tones'
import type { LibraryJob } from './libraryJob'

/**
 * Labels for authorityLevel under short keys. A row that names no key gets 'draft'; job-tech-3 and
 * job-discovery-7 use 'mixed', and job-finance-4 uses 'sealed'. A key added here can be used in
 * the rows at once, because the type of authority is taken from this object.
 */
const authorities = {
  draft: 'Kademe 2: Sadece Taslak (Drafts Only)',
  mixed: 'Kademe 1 / Kademe 2 Hibrit',
  sealed: 'Kademe 1: Değiştirilemez Kütük',
}

/**
 * The compact form in which a job is written down in this module. It does not leave it: callers
 * get the LibraryJob that libraryJob makes of it.
 */
interface JobSeed {
  /**
   * Names the job, not its text, so it may differ from the file key: 'job-growth-2' tells the
   * sections of 'reels-video-matrix', while 'job-sales-1' has the same word for both. Keep it
   * unique, as a lookup by id stops at the first match.
   */
  id: string
  /** Whose seven sections it tells; what stands here holds before them. */
  file: JobId
  /**
   * Takes the place of the file's whole inputs text. The choice is made with ??, so only a row
   * that leaves it out falls back to the file.
   */
  inputs?: string
  /**
   * Replaces the file's steps as a whole; the two lists are not merged. job-security-6, for
   * example, shows just its own four. Write the steps without numbers, since libraryJob passes
   * them through numbered.
   */
  steps?: string[]
  name: string
  dept: string
  icon: string
  /**
   * Keep the form "v1.1", with the v and a decimal. When a find improves the job, nextVersion
   * reads the number by that pattern and adds a tenth. A plain "v2" would not match, would count
   * as 1.0 and would go on as v1.1.
   */
  version: string
  /**
   * Holds until a find of the radar improves the job; the refinement then puts its own status in
   * its place.
   */
  status: string
  /**
   * Becomes statusClass. A refinement does not change it, so the tone set here outlasts the status
   * it was chosen for.
   */
  tone: Tone
  /**
   * Becomes refinementNote, which tells the latest change only: the next find for this job
   * overwrites it.
   */
  note: string
  /**
   * Code first, then name. The code is no key within this list: WF-17 stands in three rows and
   * WF-05 in two, each time with another name.
   */
  workflow: [code: string, name: string]
  /**
   * Order counts, because the first agent leads: in job-sales-1 that is Koray.
   */
  agents: [name: string, role: string][]
  /**
   * The short key, not the label. Leave it out for a job that may only draft.
   */
  authority?: keyof typeof authorities
}

/**
 * The library keeps this order, and jobs made from new finds are put in front of it. No two rows
 * may share a file key: they would get the same path, and the intake, which stops at the first
 * match, would never reach the second. A misspelt key does not compile, as it has to be a JobId.
 */
const jobs: JobSeed[] = [
  {
    id: 'job-security-6',
    file: 'pre-ship-vibe-code-hardening-gate',
    name: 'Canlı Öncesi Vibe Coding Güvenlik ve Karşı-Tersine Mühendislik Sertleştirme Kapısı',
    dept: 'Siber Güvenlik',
    icon: '🛡️',
    version: 'v1.0',
    status: 'Reels Sinyaliyle Üretildi',
    tone: 'amber',
    note: 'Bir güvenlik araştırmacısının kısa videosundan alındı. Kaynak haritalarının yayında kalması artık kapıyı kapatan bir bulgu sayılıyor.',
    workflow: ['WF-04', '10-Kalkan Siber Güvenlik & Denetim'],
    agents: [
      ['Batı', 'Güvenlik Mimarı'],
      ['Pars', 'Sızma Testi Uzmanı'],
      ['Demir', 'Kod Sertleştirme'],
      ['Damla', 'Kalite Denetimi'],
    ],
    steps: [
      'Kodda, geçmişte ve yapı çıktısında gizli anahtar ara; bulunanı hemen değiştir.',
      'Her uç noktayı oturumsuz ve düşük yetkili hesapla çağır, bağımlılıkları bilinen açıklara karşı tara.',
      'İş mantığını sunucuya taşı ve kaynak haritalarını yayından çıkar.',
      'Bulguları önemine göre sırala; yüksek olan kapanmadan kapıyı açma.',
    ],
  },
  {
    id: 'job-sales-1',
    file: 'job-sales-1',
    name: 'B2B Numune Sevkiyatı ve Şef Takip Döngüsü',
    dept: 'B2B Satış & SDR',
    icon: '📦',
    version: 'v1.3',
    status: 'Boşta İyileştirildi',
    tone: 'purple',
    note: 'Koray boşta kalan saatlerde eski yazışmaları okudu. Hatırlatmalar artık şefin mutfağının sakin olduğu saatlere göre hazırlanıyor.',
    workflow: ['WF-15', 'Numuneden İlk Siparişe B2B Satış Hattı'],
    agents: [
      ['Koray', 'Satış & SDR'],
      ['Harun', 'Sevkiyat & Soğuk Zincir'],
      ['Gökmen', 'Müşteri Analizi'],
    ],
  },
  {
    id: 'job-growth-1',
    file: 'job-growth-1',
    name: 'Web-to-Slide 6-Slayt Karusel Büyüme Motoru',
    dept: 'Kreatif Medya & Büyüme',
    icon: '📱',
    version: 'v1.0',
    status: 'Reels Sinyaliyle Üretildi',
    tone: 'green',
    note: 'Çok kaydedilen karusellerin ortak yapısı çıkarıldı. İlk slayta yalnızca tek bir şaşırtıcı bilgi konuyor.',
    workflow: ['WF-06', 'Satış ve Tanıtım Otopilotu'],
    agents: [
      ['Ulaş', 'Büyüme Lideri'],
      ['Alaz', 'Kurgu & Hareketli Grafik'],
      ['Sunay', 'İçerik Planı'],
      ['Işıl', 'Marka & Tasarım'],
      ['Gökmen', 'Ölçüm'],
    ],
  },
  {
    id: 'job-growth-2',
    file: 'reels-video-matrix',
    name: 'Viral Reels & ASMR Çıtır Kanca Üretim Matrisi',
    dept: 'Kreatif Medya & Büyüme',
    icon: '🎬',
    version: 'v2.0',
    status: 'Reels Sinyaliyle Revize Edildi',
    tone: 'sky',
    note: 'Çıtırtı sesiyle açılan videoların ilk üç saniyede daha az izleyici kaybettiği görüldü. Matrise sesle açılan bir sütun eklendi.',
    workflow: ['WF-10', 'Koddan 20sn Lansman Videosu & Reels Fabrikası'],
    agents: [
      ['Ulaş', 'Büyüme Lideri'],
      ['Alaz', 'Kurgu & Ses'],
      ['Sunay', 'Yayın Takvimi'],
      ['Işıl', 'Kapak & Marka'],
      ['Koray', 'Seslendirme'],
    ],
    steps: [
      'Ses, soru, önce-sonra ve şaşırtma olmak üzere dört açılış türü için birer kanca yaz.',
      'Çıtırtı, dilimleme ve buhar seslerini ayrı ayrı, yakın mikrofonla kaydet.',
      'Her kancayı aynı gövdeyle birleştirip dört kısa sürüm kurgula.',
      'Altyazıyı sessiz izlemeye göre yerleştir ve kapak karesini seç.',
      'Sürümleri farklı günler için taslak olarak hazırla, ilk üç saniyedeki kaybı karşılaştır.',
      'Kazanan açılışı haftaya aktar, kaybedeni gerekçesiyle arşivle.',
    ],
  },
  {
    id: 'job-growth-triad',
    file: 'job-growth-triad',
    name: '0 Reklam Bütçesi ile Organik Mobil Büyüme Triadı (ASO + SEO + GEO & Comment-to-DM Funnel)',
    dept: 'Arama & Organik Büyüme',
    icon: '🎯',
    version: 'v1.0',
    status: 'Reels Sinyaliyle Üretildi',
    tone: 'green',
    note: 'Reklam vermeden büyüyen üç uygulamanın yolu incelendi. Yorumdan özel iletiye geçiş, yalnızca soran kişiye yazacak biçimde eklendi.',
    workflow: ['WF-08', 'Yapay Zekâ ve Arama Görünürlüğü Hattı'],
    agents: [
      ['Ulaş', 'Büyüme Lideri'],
      ['Gökmen', 'Arama Analizi'],
      ['Sunay', 'İçerik Planı'],
      ['İlter', 'Web & Yerelleştirme'],
    ],
    inputs:
      'Mağaza arama terimleri ve dönüşüm oranı, web sayfalarının sıralaması, cevap motorlarında markanın geçtiği örnekler, yorumlarda tekrar eden sorular.',
  },
  {
    id: 'job-tech-3',
    file: 'job-tech-3',
    name: 'Çok Dilli (i18n) Katalog ve JSONB Senkronizasyonu',
    dept: 'Yazılım & Veri',
    icon: '⚡',
    version: 'v2.0',
    status: 'Mimari Revizyon',
    tone: 'green',
    note: 'Dil alanları ayrı tablolardan tek bir JSONB alanına taşındı. Eski istemciler aynı kaydı okumayı sürdürüyor.',
    workflow: ['WF-02', 'Day-2 Yeni Özellik Ekleme (Hızlı Sprint)'],
    agents: [
      ['Demir', 'Yazılım Mimarı'],
      ['Mete', 'Veritabanı'],
      ['Selim', 'Dil & Bölge Uyumu'],
    ],
    authority: 'mixed',
  },
  {
    id: 'job-finance-4',
    file: 'job-finance-4',
    name: 'Günlük Kasa, Sipariş ve Stripe/Viva Mutabakatı',
    dept: 'Finans & Risk',
    icon: '📊',
    version: 'v1.1',
    status: 'Mühürlü',
    tone: 'amber',
    note: 'Sağlayıcıda bekleyen para kasadan ayrıldı. Biçim mühürlendi; değişmesi için kurucunun kararı gerekir.',
    workflow: ['WF-19', 'Her Gece 23:59 Kasa, Fatura & Finansal Mutabakat'],
    agents: [
      ['Oğuz', 'Finans Direktörü'],
      ['Deniz', 'Kayıt & Arşiv'],
    ],
    authority: 'sealed',
    inputs:
      'Gün sonu karşılaştırması, girişimlerin banka bakiyeleri, bekleyen ödemeler ve alacaklar, ay başından beri gerçekleşen bütçe.',
  },
  {
    id: 'job-tech-5',
    file: 'android-artemis-3d-qa-pipeline',
    name: 'Gerçek Android Cihaz (Rezoziv) QA, 2D➔3D Sahne & ZurIzeduz Otomasyonu',
    dept: 'Kalite & Cihaz Laboratuvarı',
    icon: '🤖',
    version: 'v1.1',
    status: 'Reels Sinyaliyle Üretildi',
    tone: 'green',
    note: 'Gerçek cihazda ekran okuyarak test yapan bir ekibin videosundan alındı. Isınma ölçümü on dakikaya çıkarıldı.',
    workflow: ['WF-16', 'Otonom Canlı Ürün Demosu & Cihaz Testi'],
    agents: [
      ['Bora', 'Kalite Lideri'],
      ['Damla', 'Test Otomasyonu'],
      ['Demir', 'Android & Yazılım'],
      ['Alaz', '3D Sahne'],
    ],
  },
  {
    id: 'job-discovery-7',
    file: 'market-radar-feasibility',
    name: 'Otonom Pazar Radarı, Rakip Çarpışma & Fizibilite Doğrulaması',
    dept: 'Keşif & İstihbarat',
    icon: '🧭',
    version: 'v1.0',
    status: 'Aktif Operasyon',
    tone: 'blue',
    note: 'Son üç araştırmada kararı değiştiren tek sayı öne alındı. Kaynağı açılamayan bulgular nottan çıkarılıyor.',
    workflow: ['WF-05', 'Derin Pazar Radarı & Fizibilite Araştırması'],
    agents: [
      ['Görkem', 'Keşif & Radar'],
      ['Kutay', 'Strateji'],
      ['Oğuz', 'Birim Ekonomi'],
    ],
    authority: 'mixed',
  },
  {
    id: 'job-devops-8',
    file: 'zero-downtime-deploy-gate',
    name: 'Sıfır Kesintili Dağıtım, Bulut Web Farm & HPA Otomatik Ölçekleme Kapısı',
    dept: 'DevOps & Bulut',
    icon: '☁️',
    version: 'v1.0',
    status: 'Aktif Operasyon',
    tone: 'green',
    note: 'Son beş dağıtımın hata oranı karşılaştırıldı. Trafiğin ilk yüzde beşi artık on dakika izleniyor.',
    workflow: ['WF-17', 'Bulut Web Farm & Otomatik Sunucu Ölçekleme'],
    agents: [
      ['Doğan', 'DevOps Lideri'],
      ['Mete', 'Veritabanı Göçleri'],
      ['Bora', 'Sağlık Kontrolleri'],
    ],
  },
  {
    id: 'job-design-9',
    file: 'anti-slop-ui-tokens',
    name: 'Anti-Slop Tasarım Sistemi, Tasarım Tokenları & Faux UI Sahneleme Kapısı',
    dept: 'Tasarım & Deneyim',
    icon: '🎨',
    version: 'v1.0',
    status: 'Aktif Operasyon',
    tone: 'pink',
    note: 'Aynı boşluğun dört ayrı değerle yazıldığı ekranlar bulundu. Uzun ve gerçek içerikle sahneleme zorunlu oldu.',
    workflow: ['WF-22', 'Vibe Coding Tasarım & Estetik Prototipleme'],
    agents: [
      ['Işıl', 'Tasarım Lideri'],
      ['Umay', 'Görsel Dil'],
      ['Alaz', 'Hareket'],
    ],
  },
  {
    id: 'job-devops-2',
    file: 'docker-ufw-security-gate',
    name: 'Docker-UFW Port Bypass & Güvenlik Duvarı İzolasyon Kapısı',
    dept: 'Ağ Güvenliği',
    icon: '🐳',
    version: 'v1.0',
    status: 'Reels Sinyaliyle Üretildi',
    tone: 'green',
    note: 'Kapsayıcıların güvenlik duvarını aştığını gösteren bir kısa videodan üretildi. Dışarıdan ikinci tarama adımı bu sinyalle geldi.',
    workflow: ['WF-17', 'Sunucu Güvenlik Duvarı & Port Denetimi'],
    agents: [
      ['Doğan', 'DevOps Lideri'],
      ['Batı', 'Güvenlik Mimarı'],
      ['Pars', 'Dış Tarama'],
      ['Mete', 'Veritabanı Erişimi'],
    ],
  },
  {
    id: 'job-devops-3',
    file: 'zero-downtime-resilience-gate',
    name: 'Sıfır Kesinti Sistem & Altyapı Dayanıklılık Kapısı',
    dept: 'Altyapı Dayanıklılığı',
    icon: '🛡️',
    version: 'v1.0',
    status: 'Reels Sinyaliyle Üretildi',
    tone: 'green',
    note: 'Büyük bir kesintinin ardından yayımlanan dersler süzüldü. Uyarının doğru kişiye ulaşma süresi de ölçülüyor.',
    workflow: ['WF-17', 'Kesinti Provası & Yedekten Dönüş'],
    agents: [
      ['Doğan', 'DevOps Lideri'],
      ['Mete', 'Yedek & Veritabanı'],
      ['Demir', 'Yazılım Mimarı'],
      ['Damla', 'Prova Gözlemi'],
    ],
    steps: [
      'Durması en çok zarar verecek üç parçayı seç ve beklenen davranışı yaz.',
      'Parçaları deneme ortamında tek tek durdur; kaybolan istek ya da sessiz hata bulunan yeri düzelt.',
      'Uyarının doğru kişiye iki dakika içinde ulaştığını doğrula.',
      'Yedekten dönüşü baştan sona uygula ve süresini ölç.',
    ],
  },
  {
    id: 'job-discovery-arbitrage',
    file: 'app-store-arbitrage-and-market-gap-finder',
    name: 'Küresel Hasılat Kanıtlı & Türkiye Pazar Boşluğu App Store Arbitraj Motoru',
    dept: 'Keşif & İstihbarat',
    icon: '📱',
    version: 'v1.0',
    status: 'Reels Sinyaliyle Üretildi',
    tone: 'indigo',
    note: 'Tek kişilik stüdyoların gelirini paylaştığı videolardan üretildi. Yalnızca çeviriyle kazanılan fikirler listeye alınmıyor.',
    workflow: ['WF-05', 'Uygulama Mağazası Arbitrajı & Pazar Boşluğu Taraması'],
    agents: [
      ['Görkem', 'Keşif & Radar'],
      ['Kutay', 'Strateji'],
      ['Ulaş', 'Büyüme'],
      ['Selim', 'Yerelleştirme'],
      ['Oğuz', 'Gelir Tahmini'],
    ],
  },
]

/** The library as it stands when the page starts. */
export const libraryJobs = (): LibraryJob[] => jobs.map(libraryJob)

/**
 * Joins a row with its sections. For job-tech-5 the key 'android-artemis-3d-qa-pipeline' gives the
 * path departments/tech/android-artemis-3d-qa-pipeline.md, inputs and steps come from the file
 * because the row has none, and the authority becomes the 'draft' label. Being a function
 * declaration it is hoisted, so libraryJobs can use it from above.
 */
function libraryJob(seed: JobSeed): LibraryJob {
  // The annotation gives every entry the same wide type, whichever key the row names.
  const file: JobFile = jobFiles[seed.file]
  // The fields are listed one by one because several change their name on the way: tone becomes
  // statusClass, note becomes refinementNote and authority becomes authorityLevel. askedForAt is
  // left unset until runJobManually writes it, and agent is left out because each row brings a
  // team. The workflow and agent objects are made anew as well, so changing them in a job does not
  // reach back into the rows.
  return {
    id: seed.id,
    name: seed.name,
    file: jobPath(file, seed.file),
    dept: seed.dept,
    icon: seed.icon,
    version: seed.version,
    status: seed.status,
    statusClass: seed.tone,
    refinementNote: seed.note,
    purpose: file.purpose,
    trigger: file.trigger,
    inputs: seed.inputs ?? file.inputs,
    steps: numbered(seed.steps ?? file.steps),
    output: file.output,
    doneWhen: file.doneWhen,
    edgeCases: file.edgeCases,
    workflow: { code: seed.workflow[0], name: seed.workflow[1] },
    assignedAgents: seed.agents.map(([name, role]) => ({ name, role })),
    authorityLevel: authorities[seed.authority ?? 'draft'],
  }
}
