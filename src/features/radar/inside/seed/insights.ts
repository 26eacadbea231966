import type { RadarInsight } from '@/wire/insights'

/** What the radar has found, as the cards lie at the start. */
export const firstInsights = (): RadarInsight[] => [
  {
    id: 'ins_pendro_recipes',
    deck: 'tech',
    title: 'Katmanlı Hamurda 9 Saatlik Soğuk Dinlendirme, Börekte Fireyi Yarıya İndiriyor',
    source: 'Pendro Üretim Defteri',
    sourceIcon: '🌾',
    category: 'Üretim & Formülasyon',
    projectTag: 'Pendro',
    tagClass: 'sky',
    confidence: 100,
    timeAgo: 'Yeni Eklendi • Şimdi',
    summary:
      'Su oranı %52’ye çekilip hamur 4 °C’de 9 saat dinlendirildiğinde yufka yırtılmadan açılıyor. Üç deneme partisinde fire %11’den %5’e indi.',
    tactic:
      'Reçeteyi un partisine göre ayarlanan üç ölçüyle (su, tuz, dinlenme) sabitle; her partide yalnız birini değiştir.',
    fullAnalysis:
      'Üretim defterindeki 14 parti karşılaştırıldı. Yırtılmaların çoğu, aynı gün açılan ve su oranı %55’in üzerinde olan hamurlarda görülüyor. Soğuk dinlendirme gluten ağını gevşettiği için yufka daha ince ve daha hızlı açılıyor; usta başına saatte yaklaşık altı tepsi yerine sekiz tepsi çıkıyor. Tereyağının katlar arasında erimemesi için tezgâh sıcaklığının 19 °C’yi geçmemesi gerekiyor. Reçete, un değiştiğinde yeniden ölçülmeli.',
    impact: 'Tepsi başına %6 daha az fire, vardiya başına 12 tepsi fazla üretim ve her şubede aynı tat.',
    agent: 'Ergin & Alaz',
    jobFile: 'departments/discovery/pendro-artisan-recipe-formulations.md',
  },
  {
    id: 'ins_1',
    deck: 'ads',
    title: 'İlk 2 Saniyede Dokuyu Gösteren Videolar Üç Kat Daha Uzun İzleniyor',
    source: 'Meta Reklam Kütüphanesi',
    sourceIcon: '📱',
    category: 'Video Büyüme',
    projectTag: 'Pendro',
    tagClass: 'sky',
    confidence: 96,
    timeAgo: '12 dk önce',
    summary:
      'Gıda markalarının 60 günden uzun yayında kalan reklamlarında açılış hep aynı: logo yok, yüz yok, yakın çekimde kırılan bir kat.',
    fullAnalysis:
      'Uzun süre yayında kalan 42 reklam incelendi; bir reklam iki ay durdurulmuyorsa büyük olasılıkla para kazandırıyordur. 31’i ürünün dokusuyla açılıyor, marka adı ancak dördüncü saniyede görünüyor. Ses olarak müzik yerine çıtırtı kullanılanlarda izlenme süresi belirgin biçimde uzuyor. Pendro’nun son altı videosu ise logoyla başlıyor ve izleyicinin yarısını ilk iki saniyede kaybediyor.',
    impact: 'Aynı bütçeyle daha çok tamamlanan izleme; ilk ay hedefi, sipariş başına reklam giderinde %20 düşüş.',
    agent: 'Ulaş & Alaz',
  },
  {
    id: 'ins_2',
    deck: 'books',
    title: 'Tek Konuya Bağlı Kalan Küçük Yayınlar, Reklamsız da Gelir Üretiyor',
    source: 'Tek Kişilik Medya Notları',
    sourceIcon: '📚',
    category: 'Medya & Dağıtım',
    projectTag: 'KuloTerin',
    tagClass: 'green',
    confidence: 94,
    timeAgo: '35 dk önce',
    summary:
      'Haftada tek uzun yazı ve ondan kesilen beş kısa parça, her gün yeni konu arayan hesaplardan daha sadık bir okur kitlesi kuruyor.',
    fullAnalysis:
      'Kitabın savı basit: Dağıtım, üretimden daha pahalıdır; bu yüzden bir fikir tek kez üretilip beş biçimde dağıtılmalıdır. KuloTerin topluluğunda her hafta en çok sorulan soru zaten belli. Bu soruya yazılan tek bir kapsamlı yanıt; bülten, kısa video, soru-cevap kartı, topluluk başlığı ve satış sayfası olarak yeniden kullanılabilir. Okurun adresi platformda değil, kendi listemizde kalır.',
    impact: 'İçerik için haftada 6 saat tasarruf ve platformlardan bağımsız, büyüyen bir e-posta listesi.',
    agent: 'Kutay & Oğuz',
  },
  {
    id: 'ins_3',
    deck: 'tech',
    title: 'Silinen Kayıt Kaybolmasın: Veritabanında Değişmez Denetim İzi',
    source: 'Tovin Mühendislik Standardı',
    sourceIcon: '🛡️',
    category: 'Sistem Mimarisi',
    projectTag: 'Tüm Projeler',
    tagClass: 'purple',
    confidence: 99,
    timeAgo: '1 saat önce',
    summary:
      'Her değişiklik, onu yapan ajanla birlikte yalnız eklenebilen bir tabloya yazılırsa yanlış bir toplu güncelleme dakikalar içinde geri alınabiliyor.',
    fullAnalysis:
      'Standart, uygulama koduna güvenmek yerine izi veritabanının kendisine yazdırıyor: Her tabloya bağlı tek bir tetikleyici eski ve yeni satırı, zamanı ve isteği yapan kimliği saklıyor. Uygulamanın kullandığı rol bu tabloya yalnız ekleyebiliyor; değiştiremiyor ve silemiyor. Geri alma, izden okunan eski satırların yeniden yazılmasından ibaret. Tablo aylara bölünürse ek yük ölçülemeyecek kadar küçük kalıyor.',
    impact: 'Veri kaybında kurtarma süresi saatlerden dakikalara iner; denetimler için hazır kanıt oluşur.',
    agent: 'Demir, Mete & Pars',
  },
  {
    id: 'ins_4',
    deck: 'ads',
    title: 'Toptan Alıcıya Fiyat Değil, Boş Kalan Vitrin Saatini Anlat',
    source: 'B2B Reklam Arşivi',
    sourceIcon: '📊',
    category: 'Satış & Reklam',
    projectTag: 'Pendro',
    tagClass: 'sky',
    confidence: 92,
    timeAgo: '2 saat önce',
    summary:
      'Kafe ve otellere yönelik reklamlarda en çok yanıt alan açılış, ürünü övmüyor; alıcının her sabah yaşadığı bir kaybı sayıyla söylüyor.',
    tactic:
      'Açılış cümlesi: “Saat 10’da boşalan vitrininiz size günde kaç çay sattırmıyor?” Ardından iki haftalık ücretsiz deneme tepsisi.',
    fullAnalysis:
      'İncelenen 28 ilanda indirim vurgusu yapanlar kısa sürede yayından kalkmış. Kalanlar üç adımlı bir sıra izliyor: ölçülebilir bir kayıp, onu gideren küçük bir deneme, denemenin bitiş tarihi. Pendro için kayıp zaten biliniyor; müşterilerin çoğu öğleden önce tükeniyor ve yeniden sipariş veremiyor. Deneme tepsisinin maliyeti, bir satış ziyaretinin maliyetinden düşük.',
    impact: 'Ayda 15 nitelikli toptan görüşme; deneme alanların üçte birinin düzenli siparişe geçmesi bekleniyor.',
    agent: 'Ulaş & Koray',
  },
  {
    id: 'ins_5_dfkjg1z',
    deck: 'tech',
    title: 'Telefon Testini ve 3D Sahneyi Aynı Hatta Koşturan Açık Kaynak Araçlar',
    source: 'Açık Kaynak Araç Seçkisi',
    sourceIcon: '🤖',
    category: 'Mobil QA, 3D Sahne & AI Ofis',
    projectTag: 'Tüm Projeler',
    tagClass: 'green',
    confidence: 100,
    timeAgo: 'Yeni Eklendi • Şimdi',
    summary:
      'Gerçek cihazda dokunuşları yineleyen bir test aracı ile tarayıcıda çalışan 3D sahne kitaplığı birleşince her sürümün görüntüsü kendiliğinden karşılaştırılıyor.',
    tactic:
      'Her sürümden önce on temel ekranı gerçek bir telefonda gez, görüntüleri öncekiyle karşılaştır, fark varsa yayını durdur.',
    fullAnalysis:
      'Üç araç birlikte denendi: dokunuşları kaydedip yineleyen bir mobil test aracı, hafif bir 3D sahne kitaplığı ve ajanların durumunu bir ofis planında gösteren küçük bir panel. Test aracı ekranı yalnız metinden değil görüntüden de tanıdığı için arayüz değişince senaryolar kırılmıyor. 3D sahne, orta sınıf bir telefonda saniyede 50 karenin altına düşmüyor. Var olan cihaz testi işi bu adımlarla genişletilebilir.',
    impact: 'Sürüm başına 3 saat elle test kalkar; görsel hatalar kullanıcıdan önce yakalanır.',
    agent: 'Doğan, Demir & Mete',
    jobFile: 'departments/tech/android-artemis-3d-qa-pipeline.md',
  },
]
