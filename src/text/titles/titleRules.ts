/**
 * What a conversation may be called, as data. Rules are tested in order on the small letters of the prompt, and each
 * of a rule's groups must be found behind the one before. "term" is a whole word, "term…" the beginning of one, and a
 * "~" between two words stands for an optional blank.
 */
export interface TopicRule {
  title: string
  groups: (string | RegExp)[][]
}

export const conceptRules: TopicRule[] = [
  {
    title: 'Kota Optimizasyonu ve GitHub Araştırması',
    groups: [
      ['kota'],
      ['kullanım…', 'verim…', 'optimiz…', 'tasarruf…', 'en verimli'],
      ['github…', 'repo…', 'araştır…'],
    ],
  },
  {
    title: 'Kota Optimizasyonu ve GitHub Araştırması',
    groups: [['github', 'repo…'], ['kota'], ['kullanım…', 'verim…', 'optimiz…', 'araştır…']],
  },
  {
    title: 'Kota Optimizasyonu ve Araştırma',
    groups: [['kota'], ['kullanım…', 'verim…', 'optimiz…', 'tasarruf…', 'en verimli…']],
  },
  {
    title: 'Çoklu Hesap ve Kota Yönetimi',
    groups: [['kota'], ['hesap…', 'google~hesap…', 'çoklu…', 'geçiş…', 'havuz…', 'rotasyon…', 'yedek~hesap…']],
  },
  {
    title: 'Kota Takip Sistemi',
    groups: [['kota'], ['takip…', 'aşım…', 'uyarı…', 'limit…', 'bitme…', 'durum…', 'oran…', 'kalan…']],
  },
  {
    title: 'Abonelik ve Paket Yönetimi',
    groups: [
      ['abonelik…', 'paket…', 'üyelik…'],
      ['ekle…', 'değiştir…', 'yönetim…', 'tanımla…', 'ödeme…', 'fatura…'],
    ],
  },
  { title: 'Hesap Tanımlama ve Yönetim', groups: [['hesap…'], ['tanımla…', 'bağla…', 'ekle…', 'geçiş…', 'yönetim…']] },
  { title: 'Mimari Plan ve Entegrasyon', groups: [['mimari…'], ['plan…', 'kurgu…', 'tasarım…', 'şema…', 'hazırla…']] },
  {
    title: 'Sistem Entegrasyon Planı',
    groups: [
      ['entegrasyon…', 'entegre'],
      ['plan…', 'kurgu…', 'nasıl…', 'adım…'],
    ],
  },
  {
    title: 'Geliştirme Kuralları ve GitHub',
    groups: [
      ['geliştirme kurallar…', 'proje kurallar…'],
      ['github…', 'staging…', 'canlı…', 'branch…'],
    ],
  },
  { title: 'Pendro Mimari Özellikleri', groups: [['pendro'], ['mimari…', 'özellik…']] },
  { title: 'Proje Mimari Özellikleri', groups: [['mimari'], ['özellik…', 'yapı…']] },
  {
    title: 'GitHub ve Repo Araştırması',
    groups: [
      ['github', 'repo…', 'depo…'],
      ['araştır…', 'incele…', 'bul…', 'tara…', 'listele…'],
    ],
  },
  {
    title: 'Bulut Ortamları ve Dağıtım',
    groups: [
      ['github', 'staging', 'canlı', 'cloud', 'bulut'],
      ['ortam…', 'yayın…', 'push…', 'branch…', 'merge…'],
    ],
  },
  {
    title: 'Logo ve İkon Tasarımı',
    groups: [
      ['logo', 'ikon', 'icon', 'amblem', 'marka'],
      ['çalışma…', 'tasarım…', 'yap…', 'oluştur…', 'hazırla…', 'çiz…'],
    ],
  },
  { title: 'Logo ve İkon Tasarımı', groups: [['logo'], ['ikon…', 'icon…']] },
  {
    title: 'Sesli İletişim Kurulumu',
    groups: [
      ['sesli', 'mikrofon', 'konuşarak', 'bas~konuş', 'voice', 'tts', 'stt'],
      [
        'iletişim…',
        'istem…',
        'komut…',
        'sohbet…',
        'setup…',
        'kur…',
        'gönder…',
        'dinle…',
        'konuş…',
        'hata…',
        'çalışmıyor…',
      ],
    ],
  },
  { title: 'Sesli İletişim Sistemi', groups: [['sesli', 'mikrofon', 'bas~konuş', 'voice']] },
  {
    title: 'Arka Plan Bildirim Sistemi',
    groups: [
      ['uygulama kapalıyken', 'arka~plan…', 'ekran kapalıyken'],
      ['bildirim…', 'ses…'],
    ],
  },
  { title: 'Bildirim ve Ses Ayarları', groups: [['bildirim…'], ['ses…', 'çal…', 'düş…', 'ayarla…']] },
  {
    title: 'Terminal İstem Yönetimi',
    groups: [
      ['ssh', 'terminal…'],
      ['istem…', 'sohbet…', 'komut…', 'yeni sohbete…'],
    ],
  },
  {
    title: 'Sohbet Scroll Hafızası',
    groups: [
      ['scroll', 'kaydırma'],
      ['yer…', 'konum…', 'kaydet…', 'işaretle…', 'hafıza…', 'odak…'],
    ],
  },
  {
    title: 'Sohbet Başlığı',
    groups: [[/^(?:lütfen\s+)?(?:bu\s+)?sohbeti\s+(?:otomatik\s+)?(?:adlandır|isimlendir|başlıklandır)/]],
  },
  {
    title: 'Sohbet Bölme ve Limit',
    groups: [['50 istem…', /\bsohbet[a-zçğıöşü]{0,24}\s+böl/, 'yeni sohbete geç…', '#no']],
  },
  { title: 'Arşiv Sohbet Sıralaması', groups: [['arşiv…'], ['sırala…', 'zaman…', 'tarih…']] },
  {
    title: 'Mesaj Butonları ve Zaman',
    groups: [
      ['reply', 'yanıtla…', 'düzenle…'],
      ['buton…', 'baloncu…', 'konum…', 'renk…'],
    ],
  },
  { title: 'Kurtarma ve Ekran Onarımı', groups: [['recovery', 'kurtarma', 'siyah ekran']] },
  {
    title: 'Veritabanı ve Şema Yapısı',
    groups: [['veritabanı', 'database', 'postgres', 'postgresql', 'sql', 'tablo', 'migration', 'şema', 'model']],
  },
  {
    title: 'Kimlik Doğrulama ve Güvenlik',
    groups: [['auth', 'oauth', 'giriş', 'login', 'şifre', 'token', 'oturum', 'yetki', 'güvenlik']],
  },
  {
    title: 'Ağ ve Servis Yapılandırması',
    groups: [['nginx', 'proxy', 'reverse~proxy', 'websocket', 'timeout', 'gateway']],
  },
  { title: 'API ve Servis Entegrasyonu', groups: [['api', 'endpoint', 'servis', 'webhook', 'rest', 'entegrasyon']] },
  {
    title: 'Arayüz ve Tasarım Düzenlemesi',
    groups: [['arayüz', 'ekran', 'ui', 'ux', 'buton', 'kart', 'tasarım', 'stil', 'tema', 'css', 'renk', 'tailwind']],
  },
  {
    title: 'Performans Optimizasyonu',
    groups: [['performans', 'hız', 'hızlandır…', 'optimize', 'optimizasyon', 'bellek', 'ram', 'cpu']],
  },
  {
    title: 'Hata Giderme ve Çözüm',
    groups: [
      ['hata', 'bug', 'crash', 'çökme', 'sorun', 'fix', 'onarım'],
      ['çöz…', 'gider…', 'onar…', 'düzelt…'],
    ],
  },
  { title: 'Yedekleme ve Dağıtım', groups: [['yedek…', 'backup', 'restore', 'dağıtım', 'deploy', 'ci/cd', 'docker']] },
  { title: 'Alt Proje ve Sıralama', groups: [['alt proje…', 'sürükle bırak…', 'proje sıralama…']] },
]

/** What is to be done, as the noun that ends a title. */
export const actionVerbMap: TopicRule[] = [
  { title: 'Araştırması', groups: [['araştır…', 'tarama', 'taramak', 'tarayarak', 'taransın', 'incele…', 'analiz…']] },
  { title: 'Planı ve Kurgusu', groups: [['kurgula…', 'hazırla…', 'planla…']] },
  { title: 'Entegrasyonu', groups: [['entegre…', 'bağla…']] },
  { title: 'Optimizasyonu', groups: [['optimiz…', 'verimli…', 'tasarruf…']] },
  { title: 'Geliştirmesi', groups: [['geliştir…']] },
  { title: 'Tasarımı', groups: [['tasarla…', 'dizayn…']] },
  { title: 'Çözümü', groups: [['çöz…', 'onar…', 'düzelt…', 'gider…']] },
  { title: 'Kurulumu', groups: [['kur…', 'setup…']] },
  { title: 'Yönetimi', groups: [['yönet…', 'takip…']] },
  { title: 'Yedeklemesi', groups: [['yedek…', 'backup…']] },
  { title: 'Sıralaması', groups: [['sırala…']] },
  { title: 'Bölme Düzeni', groups: [['böl…', 'ayır…']] },
  { title: 'Aktarımı', groups: [['aktar…', 'export…']] },
  { title: 'Yapılandırması', groups: [['yapılandır…', 'ayarla…']] },
]

/** Words that are written in a way of their own. */
export const upperMap: Record<string, string> = {
  ai: 'AI',
  api: 'API',
  apk: 'APK',
  ui: 'UI',
  ux: 'UX',
  ssh: 'SSH',
  sql: 'SQL',
  db: 'DB',
  ota: 'OTA',
  pwa: 'PWA',
  ws: 'WS',
  http: 'HTTP',
  url: 'URL',
  id: 'ID',
  jwt: 'JWT',
  css: 'CSS',
  html: 'HTML',
  js: 'JS',
  ziz: 'ZIZ',
  tts: 'TTS',
  stt: 'STT',
  cli: 'CLI',
  ip: 'IP',
  dns: 'DNS',
  ssl: 'SSL',
  ram: 'RAM',
  cpu: 'CPU',
  gpu: 'GPU',
  pdf: 'PDF',
  csv: 'CSV',
  json: 'JSON',
  xml: 'XML',
  github: 'GitHub',
  postgresql: 'PostgreSQL',
  postgres: 'PostgreSQL',
  android: 'Android',
  ios: 'iOS',
  docker: 'Docker',
  tovin: 'Tovin',
  pendro: 'Pendro',
  drevmark: 'Drevmark',
}

/** Words that never name a conversation. */
export const stopwordsTitle = new Set(
  `
  ben bana bize biz bizim sen sana senin siz size tovin proje projesi projesine projede projenin projelerini
  projeler merhaba selam hey lütfen acaba şey mesela örneğin şimdi şöyle böyle peki ya hani işte zaten aslında
  biraz çok daha en gibi kadar için olarak diye ilgili hakkında üzerine konusunda taraf tarafta tarafı tarafına
  tarafından tarafında üzerinden gelen giden bir bu şu o bunu şunu onu bunları şunları onları burada şurada orada
  buradan şuradan nerede nasıl neden niçin niye ne hangi kaç kim mi mı mu mü misin mısın musun müsün miyiz mıyız
  muyuz müyüz midir mıdır istiyorum istiyoruz istiyorsam istiyorsak isterim planlıyorum düşünüyorum düşün
  değerlendirelim başlayacağız başlayalım yapalım edelim olsun olabilir oluru varsa yoksa lazım gerek gerekiyor
  gerekli mümkün yaparız yapabiliriz edebiliriz edebilmek yapabilmek edebileceğimizi yaptığımızı ettiklerimizi
  getirebilmek kurgulayarak hale soracağım sorum sorumu sorular cevapla yanıtla var yok idi ise de da ki ve ile
  veya hem tüm bütün her hiç bazı diğer başka olan olup oldu olur olacak yapmak etmek yap et yaz bak sunucu
  sunucuda kayıtlı iki üç dört beş hesabım hesabımız elimizde elimde an şuan tane adet kendi aynı farklı talimat
  neler önce sonra ona buna şuna baktım gördüm bulunuyor ver verir alıyoruz veriyoruz
`
    .trim()
    .split(/\s+/),
)

/** Prompts that say nothing about their topic. */
export const genericSet = new Set([
  'yeni sohbet',
  'sohbet',
  'proje sohbeti',
  'yeni sohbet özeti',
  'istem',
  'soru',
  'sorumu yanıtla',
  'sorumu cevapla',
  'yanıtla',
  'cevapla',
  'merhaba',
  'selam',
  'selamlar',
  'hey',
  'tovin',
  'burada mısın',
  'beni duyuyor musun',
  'test',
  'deneme',
  'hazır mısın',
  'başlayalım',
  'devam et',
  'devam edelim',
  'bunu yap',
  'incele',
  'kontrol et',
  'bakar mısın',
  'bir sorum var',
  'sana bir sorum var',
  'şimdi sana bir soru',
  'bir şey soracağım',
  'sorum şu',
  'yardımcı olur musun',
])

/** With what a prompt may begin before it comes to the point. */
export const greetings = [
  'merhaba',
  'merhabalar',
  'selam',
  'selamlar',
  'hey',
  'tovin',
  'günaydın',
  'iyi günler',
  'lütfen',
  'acaba',
  'bakar mısın',
  'bakar mısınız',
  'şimdi sana bir soru',
  'şimdi sana bir sorum var',
  'bir sorum var',
  'sana bir sorum var',
  'bir şey soracağım',
  'sorumu yanıtla',
  'sorumu cevapla',
]
