import type { Tone } from '@/ui/tones'

export interface Course {
  title: string
  instructor: string
  price: string
  agent: string
  skills: string[]
  link: string
}

export interface PreviewCard {
  categories: string
  kind: 'signal' | 'course' | 'book'
  tone: Tone
  initials: string
  author: string
  source: string
  /** Its age or its length. */
  extent: string
  status?: string
  score: string
  headline: string
  findings: [label: string, text: string][]
  target: string
  /** As the report calls it; cards without one cannot be taken out of the report. */
  reportTitle?: string
  /** Can be put to work alone: with what title, which line of the report it marks, and an example of a word for it. */
  single?: { title: string; rowId: string; example: string }
  course?: Course
  /** Stands in the place of a button. */
  progress?: string
  hasMap?: boolean
}

export const findingsTitles = {
  signal: "YARILMIŞ İÇERİK DNA'SI (TOVIN TEKNİK SÜZGEÇ)",
  course: '🎓 AKADEMİ YETENEK ÇÖZÜMLEMESİ',
  book: '🧠 BİLİŞSEL KÜTÜPHANE VE ZİHİN HARİTASI',
}
export const reportLabels = {
  signal: 'Geliştirme Raporunda Gör',
  course: 'Akademi Raporunda Gör',
  book: 'Kütüphane Kütüğünde Gör',
}

export const cards: PreviewCard[] = [
  {
    categories: 'dept-3 proj-kuloterin',
    kind: 'signal',
    tone: 'blue',
    initials: 'VK',
    author: 'Veri Katmanı',
    source: '📺 YouTube Teknik',
    extent: '• 3 saat önce',
    score: '94/100 Sinyal',
    headline: 'Vektör Aramada HNSW İndeksi: 900 ms’lik Sorgu 12 ms’ye Nasıl İniyor?',
    findings: [
      ['Kritik Teknik:', 'Benzer kayıtlar katmanlı bir komşuluk ağında aranır; tablo baştan sona okunmaz.'],
      ['Mevcut Durum:', 'KuloTerin’de ürün araması 180 bin kaydı her sorguda tek tek karşılaştırıyor.'],
      ['Önerilen Yama:', 'Gömme sütununa HNSW indeksi ekle ve doğruluğu eski sonuçlarla karşılaştır.'],
    ],
    target: 'KuloTerin / Dept 3 (Geliştirme)',
    reportTitle: 'KuloTerin HNSW İndeksi',
    single: { title: 'KuloTerin HNSW İndeks', rowId: 'rep-item-1', example: 'önce test ortamına kur' },
  },
  {
    categories: 'dept-6 proj-pendro',
    kind: 'signal',
    tone: 'amber',
    initials: 'LL',
    author: 'lezzet.laboratuvari',
    source: '📸 Instagram Reel',
    extent: '• 5 saat önce',
    score: '91/100 Sinyal',
    headline: 'Mikroskop Kancası: 15 Saniyede “Gerçek Tereyağı” ile “Margarin” Arasındaki Fark',
    findings: [
      ['Viral Kanca:', 'İki örnek yan yana büyütülür; izleyici farkı kendi gözüyle görür.'],
      ['Ses & Ritim:', 'Müzik yok; ilk kesme çıtırtıyla, ikincisi soruyla gelir.'],
    ],
    target: 'Pendro / Dept 6 (Pazarlama)',
    reportTitle: 'Pendro 15sn Mikroskop Kancası',
    single: { title: 'Pendro Mikroskop Kancası', rowId: 'rep-item-2', example: 'son kareye deneme tepsisini koy' },
  },
  {
    categories: 'dept-4 proj-core',
    kind: 'signal',
    tone: 'red',
    initials: 'KT',
    author: 'kirmizi.takim',
    source: '📸 Instagram Reel',
    extent: '• 9 saat önce',
    score: '98/100 Sinyal',
    headline: 'Yanıttaki Görünmez Bir Görsel, Ajanın Anahtarını Dışarı Taşıyabilir',
    findings: [
      ['Güvenlik Vektörü:', 'Okunan bir sayfa ajana, adresinde gizli bilgi taşıyan bir görsel yazdırır.'],
      ['Önerilen Yama:', 'Dış görselleri tıklanana kadar yükleme; anahtar biçimli adresleri engelle.'],
    ],
    target: 'Tovin Çekirdek / Dept 4 (Siber Güvenlik)',
    reportTitle: 'Token Exfiltration Kalkanı',
  },
  {
    categories: 'dept-5 proj-core',
    kind: 'signal',
    tone: 'cyan',
    initials: 'CO',
    author: 'canli.ortam',
    source: '📸 Instagram Gönderisi',
    extent: '• 11 saat önce',
    score: '88/100 Sinyal',
    headline: 'Yayın Sırasında Kimse Düşmesin: Eski Sunucuya 30 Saniye Veda Süresi',
    findings: [
      ['Kritik Teknik:', 'Kapanacak sunucu yeni istek almaz, elindekileri bitirir ve ancak ondan sonra durur.'],
      ['Devreye Alma Avantajı:', 'Yayınlar gün içinde, sohbetleri kesmeden yapılabilir.'],
    ],
    target: 'Tovin Çekirdek / Dept 5 (DevOps)',
    reportTitle: 'Sunucu Bağlantı Boşaltma',
  },
  {
    categories: 'dept-6 dept-2 proj-pendro edu-academy',
    kind: 'course',
    tone: 'purple',
    initials: 'RK',
    author: 'Reklam Kreatifi Okulu',
    source: '🎓 Udemy Kursu',
    extent: '• 14 Saat • 42 Ders',
    status: '🟡 Onay Bekliyor',
    score: '99/100 Sentez',
    headline: 'Kısa Video Reklamlarında Kreatif Strateji: Kancadan Siparişe',
    findings: [
      ['💡 Keşif:', 'Her reklam dört parçaya ayrılır: kanca, kanıt, teklif, çağrı.'],
      ['🔍 Bizdeki Durum:', 'Ulaş ajanı yeni reklam yazıyor, ama hangi parçanın işe yaradığını bilmiyor.'],
      ['🚀 Mimari Yama:', 'Reklam ajanlarına parça parça deneme kuralı ve bir kanca kitaplığı ekle.'],
    ],
    target: 'Ulaş & Alaz / Dept 6 (Pazarlama) • Ücret: 299 ₺',
    course: {
      title: 'Kısa Video Reklamlarında Kreatif Strateji',
      instructor: 'Reklam Kreatifi Okulu',
      price: '299 ₺',
      agent: 'Ulaş & Alaz',
      skills: ['instagram-agent', 'marketingskills', 'reel-code-editor'],
      link: 'https://www.udemy.com/courses/search/?q=ugc%20reklam%20kreatif%20stratejisi',
    },
  },
  {
    categories: 'dept-6 dept-7 proj-pendro edu-academy',
    kind: 'course',
    tone: 'orange',
    initials: 'TA',
    author: 'Teklif Atölyesi',
    source: '🎓 YouTube Eğitim Serisi',
    extent: '• 9 Saat • 18 Ders',
    status: '🟣 Tovin İzliyor (%72)',
    score: '98/100 Sentez',
    headline: 'Değer Denklemiyle Teklif Kurmak: Fiyatı Savunmadan Satmak',
    findings: [
      ['💡 Keşif:', 'Değer; istenen sonuç ve ona inançla büyür, bekleme süresi ve emekle küçülür.'],
      ['🔍 Bizdeki Durum:', 'Kutay’ın teklif şablonları fiyatla başlıyor, sonucu en sonda anlatıyor.'],
      ['🚀 Mimari Yama:', 'Teklifleri sonuç, kanıt, süre, çaba sırasına geçir.'],
    ],
    target: 'Kutay & Koray / Dept 7 (Satış) • Ücretsiz / Açık Erişim',
    progress: '🟣 Tovin İzliyor (%72 - 13/18 Ders)',
  },
  {
    categories: 'dept-6 dept-8 proj-pendro lib-library',
    kind: 'book',
    tone: 'green',
    initials: 'AH',
    author: 'Alex Hormozi',
    source: '📚 Strateji Kitabı',
    extent: '• 163 Sayfa • 18 Dk Özet',
    status: '🟢 Belleğe Mühürlendi',
    score: '99/100 Model',
    headline: '$100M Offers: Reddetmesi Zor Teklifler Kurmak',
    findings: [
      ['💡 Temel Kanun:', 'Fiyatı indirmeden önce sonucu büyüt, süreyi kısalt, emeği azalt.'],
      ['🔍 Projelerimizdeki Yeri:', 'Pendro’nun toptan teklifi, öğlene kadar dolu kalan vitrini anlatır.'],
      ['🚀 Sisteme Monte Edilen Kural:', 'Her teklif bir kanıt ve ölçülebilir bir garanti taşır.'],
    ],
    target: 'Kutay & Oğuz / Dept 8 (Yönetim)',
    hasMap: true,
  },
  {
    categories: 'dept-8 dept-1 proj-core lib-library',
    kind: 'book',
    tone: 'indigo',
    initials: 'PT',
    author: 'Peter Thiel & Blake Masters',
    source: '📚 Strateji Kitabı',
    extent: '• 224 Sayfa • 21 Dk Özet',
    status: '🟢 Belleğe Mühürlendi',
    score: '98/100 Model',
    headline: 'Zero to One: Rekabetten Kaçıp Yeni Bir Şey Kurmak',
    findings: [
      ['💡 Temel Kanun:', 'Önce küçük bir pazarda vazgeçilmez ol, sonra büyü.'],
      ['🔍 Projelerimizdeki Yeri:', 'Tovin için küçük pazar, şirketini telefonundan yöneten tek kişidir.'],
      ['🚀 Sisteme Monte Edilen Kural:', 'Her ürün belgesi “en küçük pazar” satırıyla başlar.'],
    ],
    target: 'Aksakallar Meclisi / Dept 1 (Keşif)',
    hasMap: true,
  },
]

export const reportRows = [
  {
    id: 'rep-item-1',
    tag: 'KuloTerin • Dept 3 (Geliştirme & Test)',
    text: 'Ürün aramasına HNSW indeksi eklenecek; hedef, sorguların %95’inde 20 ms’nin altı.',
  },
  {
    id: 'rep-item-2',
    tag: 'Pendro • Dept 6 (Pazarlama & Büyüme)',
    text: '15 saniyelik mikroskop karşılaştırması kurgulanacak ve metin şablonu hazırlanacak.',
  },
  {
    id: 'rep-item-3',
    tag: 'Tovin Çekirdek • Dept 4 (Siber Güvenlik)',
    text: 'Ajanların araç korumasına, gizli görsellerle token sızdırmayı engelleyen bir kalkan eklenecek.',
  },
  {
    id: 'rep-item-4',
    tag: 'DevOps • Dept 5 (Dağıtım)',
    text: 'Yayınlarda 30 saniyelik bağlantı boşaltma ve işçileri sırayla yeniden başlatma uygulanacak.',
  },
]

/** Heard where somebody would speak: the page uses no microphone. */
export const dictated =
  'KuloTerin vektör indeksi yamasını hemen test ortamına kur ve görsel adresi güvenlik kuralını tüm repolara mühürle.'
