import type { SkillProfileSeed } from '../../agents/skills'

/** What each agent can do. The order decides where a text names several. */
export const skillProfiles: SkillProfileSeed[] = [
  {
    keys: ['görkem'],
    skills: ['Pazar Araştırması', 'Rakip Analizi', 'Sektör Trendleri', 'Veri Tarama'],
    skillDesc:
      'Pazarı, rakipleri ve müşteri dilini açık kaynaklardan izler; dağınık sinyalleri kaynağı belli, karar verilebilir araştırma notlarına çevirir.',
    capabilities: [
      'Son 30 günün haber, yorum ve arama verisini tarayıp bağımsız sinyalleri birleştirir.',
      'En yakın beş rakibi fiyat, dağıtım ve şikâyetler üzerinden aynı tabloda karşılaştırır.',
      'Her bulguya kaynak, tarih ve güven puanı ekler; doğrulanamayanı nottan çıkarır.',
    ],
  },
  {
    keys: ['kutay'],
    skills: ['Müşteri Görüşmesi', 'Kazanım Maliyeti', 'Pazar Konsepti', 'FastMCP'],
    skillDesc:
      'Müşteri görüşmelerini, değer önerisini ve departman hedeflerini tek bir stratejide birleştirir; girişimin ne yapacağını ve neyi bırakacağını netleştirir.',
    capabilities: [
      'Girişimin dört çekirdek beyin dosyasını (vizyon, müşteri, teklif, kurallar) güncel tutar.',
      'Müşteri kazanma maliyetini yaşam boyu değerle karşılaştırıp büyüme sınırını belirler.',
      'Ajanlar arası araç bağlantılarını ve haftalık öncelik sırasını tek plandan yönetir.',
    ],
  },
  {
    keys: ['aksakallar'],
    skills: ['Yönetim Kurulu', 'Strateji', 'Konsensüs', 'Girişim Mimarisi'],
    skillDesc:
      'Geri dönülmesi zor kararları farklı bakışlarla tartışır; ortak öneriyi karşı görüşü silmeden kurucuya sunar.',
    capabilities: [
      'Savunan, eleştiren, hesaplayan ve sadeleştiren dört sesle mutabakat arar.',
      'Kararın para, zaman, insan ve itibar üzerindeki etkisini tek sayfada toplar.',
      'Azınlık görüşünü ve kararın yeniden bakılacağı tarihi kütüğe işler.',
    ],
  },
  {
    keys: ['ergin'],
    skills: ['İş Planı', 'Ürün Şartnamesi', 'Yol Haritası', 'Kör Nokta Denetimi'],
    skillDesc: 'Fikirleri geliştirenin soru sormadan uygulayacağı şartname, plan ve iş tariflerine dönüştürür.',
    capabilities: [
      'Koddan önce sekiz belgelik hazırlık paketini tamamlar ve aralarındaki çelişkiyi giderir.',
      'Her işi amaçtan istisnalara kadar 7 bölümlü iş standardıyla yazar.',
      'Kapsam dışını, bağımlılıkları ve kör noktaları sprint başlamadan görünür kılar.',
    ],
  },
  {
    keys: ['ışıl', 'isil'],
    skills: ['Kullanıcı Deneyimi', 'Ekran Tasarımı', 'Tasarım Sistemi', 'Arayüz Akışı'],
    skillDesc:
      'Markanın sesini taşıyan, telefonda tek elle kullanılabilen ve her ekranda aynı kalan arayüzler tasarlar.',
    capabilities: [
      'Renk, yazı, boşluk ve hareket değerlerini tek bir tasarım kaynağında toplar.',
      'Her ekranda tek ana eylem bırakır ve en az 36 piksellik dokunma alanı sağlar.',
      'Boş, dolu, uzun ve hatalı durumları gerçek içerikle üç cihaz boyunda sınar.',
    ],
  },
  {
    keys: ['alaz'],
    skills: ['Video Kurgusu', 'Sosyal Medya Videosu', 'Animasyon', 'Tanıtım Filmi'],
    skillDesc: 'Ürünün faydasını kısa, ritmi güçlü ve sessiz izlendiğinde de anlaşılan videolarla anlatır.',
    capabilities: [
      'İlk üç saniye için dört farklı açılış kurgular ve izlenme kaybını karşılaştırır.',
      'Tek çekimden dikey, kare ve yatay sürümleri ayrı kadrajlarla üretir.',
      'Karakter, ışık ve ses tonunu bütün videolarda tutarlı tutar.',
    ],
  },
  {
    keys: ['sunay'],
    skills: ['Yatırımcı Sunumu', 'Görsel Doküman', 'Marka Kimliği', 'Ses Düzenleme'],
    skillDesc: 'Karmaşık bilgiyi, sunan kişi olmadan da etkisini koruyan sunum, belge ve marka anlatılarına çevirir.',
    capabilities: [
      'Yatırımcı hikâyesini her biri tek fikir taşıyan on slayta yerleştirir.',
      'Aynı içeriği sunum, tek sayfa belge ve gezilebilir harita olarak hazırlar.',
      'Seslendirme ve altyazıyı konuşma hızına göre düzenler.',
    ],
  },
  {
    keys: ['ilter'],
    skills: ['3D Modelleme', 'CesiumJS Harita', 'Etkileşimli Sahne', 'Uzamsal Grafikler'],
    skillDesc: 'Coğrafi ve uzamsal veriyi, sıradan cihazlarda da akıcı kalan etkileşimli üç boyutlu sahnelere taşır.',
    capabilities: [
      'On bin hareketli nesneyi uzaklığa göre kümeleyip saniyede 50 kare üzerinde gösterir.',
      'Canlı harita katmanlarına verinin yaşını ve kaynağını ekler.',
      'Grafik gücü yetersiz cihazlar için aynı anlatımın düz harita sürümünü hazırlar.',
    ],
  },
  {
    keys: ['demir'],
    skills: ['Yazılım Mimarisi', 'API Geliştirme', 'Sistem Güvenliği', 'Performans'],
    skillDesc: 'Yazılımı sınırları belli, tek başına sınanabilen ve özellik eklendikçe ağırlaşmayan modüllerle kurar.',
    capabilities: [
      'İş kurallarını ekran ve sunucu kodundan ayırır, bağımlılıkları tek yöne akıtır.',
      'Arayüz çağrılarını tekrar denemeye dayanıklı ve çift kayda kapalı yazar.',
      'En sık kullanılan yolların yanıtını 200 milisaniyenin altında tutar.',
    ],
  },
  {
    keys: ['mete'],
    skills: ['Veritabanı Tasarımı', 'Veri Güvenliği', 'Yedekleme & İndeks', 'Çoklu Dil'],
    skillDesc: 'Kalıcı veriyi kaybolmayacak, hızla bulunacak ve geriye uyumlu büyüyecek biçimde düzenler.',
    capabilities: [
      'Şema değişikliklerini ekle, taşı, kaldır sırasıyla kesintisiz uygular.',
      'Yedekleri her gün boş bir veritabanında geri yükleyerek doğrular.',
      'Çok dilli alanları sayı ve birimler bozulmadan eşitler.',
    ],
  },
  {
    keys: ['bora'],
    skills: ['Arayüz Kodlama', 'Mobil Uyumluluk', 'Web Uygulaması', 'Ekran Akışı'],
    skillDesc:
      'Tasarlanan akışları her ekran boyunda, yavaş bağlantıda ve klavyeyle de rahat çalışan arayüzlere dönüştürür.',
    capabilities: [
      'Ekranları 390 pikselden geniş masaüstüne kadar yana kaydırmadan çalıştırır.',
      'Bağlantı kopunca yazılanı korur ve aynı isteği iki kez göndermez.',
      'Kabul testlerini koddan önce yazar, yük altında yavaşlayan ekranı ölçer.',
    ],
  },
  {
    keys: ['damla'],
    skills: ['Otomatik Test', 'Kalite Güvencesi', 'Playwright E2E', 'Ekran Karşılaştırma'],
    skillDesc:
      'Ürünü gerçek kullanıcı yollarıyla sınar, hatayı tekrar üretilebilir hâle getirir ve geri gelmesini önler.',
    capabilities: [
      'En önemli beş yolu gerçek tarayıcıda baştan sona otomatik olarak geçer.',
      'Ekran görüntülerini önceki sürümle karşılaştırıp beklenmeyen farkları işaretler.',
      'Her hata için en kısa tekrar yolunu, beklenen sonucu ve kanıtı kaydeder.',
    ],
  },
  {
    keys: ['pars'],
    skills: ['Siber Güvenlik', 'Sızma Testi', 'Kod Denetimi', 'Veri Koruma'],
    skillDesc:
      'Kodu, veriyi ve hesapları saldırgan gözüyle denetler; yüksek riskli bulgu kapanmadan yayına izin vermez.',
    capabilities: [
      'Gizli anahtarları kodda, geçmişte ve yapı çıktısında arar, bulunanı yeniletir.',
      'Yetki matrisini düşük yetkili ve oturumsuz hesaplarla uçtan uca dener.',
      'Kritik adımları sonradan değiştirilemeyen denetim kayıtlarına bağlar.',
    ],
  },
  {
    keys: ['batı', 'bati'],
    skills: ['Uygulama Güvenliği', 'OWASP Kalkanı', 'Sertleştirme', 'Güvenlik Duvarı'],
    skillDesc:
      'Uygulamayı ve sunucuları bilinen saldırı türlerine karşı sertleştirir, savunmayı yalıtılmış denemelerle kanıtlar.',
    capabilities: [
      'On kalkanlı denetimde oturum, girdi, yükleme ve ödeme yollarını sınar.',
      'Sunucunun dışarıdan görünen portlarını tarar ve gereksiz olanları kapatır.',
      'Yayın öncesi sertleştirme listesini kanıtlarıyla tamamlar.',
    ],
  },
  {
    keys: ['doğan', 'dogan'],
    skills: ['Sunucu Yönetimi', 'Kesintisiz Yayın', 'Docker & UFW', 'Yedekleme'],
    skillDesc:
      'Sunucuları kesintisiz yayında tutar, sürümleri kademeli açar ve kötü bir yayından dakikalar içinde geri döner.',
    capabilities: [
      'Yeni sürümü trafiğin yüzde beşiyle dener, hata oranı iyiyse genişletir.',
      'Kapsayıcı portlarının güvenlik duvarını aşmadığını içeriden ve dışarıdan doğrular.',
      'Yedekten dönüş süresini her ay gerçek bir provayla ölçer.',
    ],
  },
  {
    keys: ['ulaş', 'ulas'],
    skills: ['Sosyal Medya', 'Pazarlama', 'İçerik Dağıtımı', 'Kitle Büyümesi'],
    skillDesc: 'Girişimin mesajını doğru kitleye, her platformun kendi dilinde ve ölçülebilir bir düzenle ulaştırır.',
    capabilities: [
      'Tek ana içeriği 13 platform için yeniden yazar ve onaydan sonra dağıtır.',
      'Görüntülenme yerine kaydetme, görüşme ve satışı ölçerek konuyu seçer.',
      'Haftalık takvimi ses tonu kuralları ve gerçek ürün yenilikleriyle doldurur.',
    ],
  },
  {
    keys: ['gökmen', 'gokmen'],
    skills: [
      'Arama Motoru Optimizasyonu (SEO)',
      'Yerel Harita Görünürlüğü',
      'Anahtar Kelime Analitiği',
      'Site Haritası',
    ],
    skillDesc: 'Girişimin arama sonuçlarında, haritada ve yapay zekâ cevaplarında doğru bilgiyle bulunmasını sağlar.',
    capabilities: [
      'Sayfaları hız, başlık, bağlantı ve yapısal veri için 52 kuralla denetler.',
      'Yerel işletme kayıtlarını adres, saat ve yorumlarıyla tutarlı hâle getirir.',
      'Müşteri sorularını kaynaklı ve alıntılanabilir kısa cevaplarla eşleştirir.',
    ],
  },
  {
    keys: ['koray'],
    skills: ['Müşteri İletişimi', 'Satış Yönetimi', 'Sesli Asistan', 'Teklif Takibi'],
    skillDesc: 'Müşteriyle ilk temastan tekrar siparişe kadar her konuşmayı kişisel, izinli ve takip edilebilir tutar.',
    capabilities: [
      'Satın alma işareti veren şirketleri 29 ölçütle sıralayıp özel ileti taslağı yazar.',
      'Sesli asistanı üç dilde karşılama ve insana devretme kurallarıyla yönetir.',
      'Her teklifin itirazını, sonraki adımını ve tarihini müşteri kartına işler.',
    ],
  },
  {
    keys: ['harun'],
    skills: ['Hammadde Tedarik', 'Kuru Buzlu Sevkiyat', 'Depo Yönetimi', 'Lojistik Operasyon'],
    skillDesc: 'Hammaddeden teslimata kadar soğuk zinciri korur; stok, depo ve araç planını aynı sayıya bağlar.',
    capabilities: [
      'Hammadde ihtiyacını reçete ve siparişten hesaplayıp iki günlük güvenlik stoğu tutar.',
      'Kuru buzlu gönderilerin sıcaklığını çıkıştan teslimata kadar kaydeder.',
      'Parti numarasıyla geri çağırmayı, depodan müşteriye dört saat içinde izler.',
    ],
  },
  {
    keys: ['oğuz', 'oguz'],
    skills: ['Bütçe Yönetimi', 'Nakit Akışı', 'Gelir-Gider Tablosu', 'Maliyet Hesabı'],
    skillDesc:
      'Girişimlerin nakdini, kârlılığını ve harcama sınırlarını her gün güncel ve açıklanabilir biçimde gösterir.',
    capabilities: [
      "Her gece 23:59'da sipariş, ödeme ve banka hareketlerini kuruşuna kadar eşleştirir.",
      'Birim ekonomiyi kötü, olağan ve iyi senaryolarla hesaplar.',
      'Nakdin biteceği ayı ve harcamanın duracağı eşiği önceden bildirir.',
    ],
  },
  {
    keys: ['tuğrul', 'tugrul'],
    skills: ['Hukuk Danışmanlığı', 'Mevzuat Uyumu', 'Sözleşme İnceleme', 'Veri Koruma Hukuku'],
    skillDesc:
      'Sözleşme, izin ve veri kurallarını iş başlamadan netleştirir; riskli maddeyi uygulanabilir karşılığıyla değiştirir.',
    capabilities: [
      'Kişisel verinin amacını, saklama süresini ve silinme yolunu haritalandırır.',
      'Sözleşmelerde sahiplik, gizlilik ve ayrılma maddelerini kontrol listesiyle inceler.',
      'Hedef ülkenin mevzuat değişikliklerini yürürlük tarihiyle izler.',
    ],
  },
  {
    keys: ['deniz'],
    skills: ['Müşteri Desteği', 'Şirket Arşivi', 'Bilgi Bankası', 'Doküman Yönetimi'],
    skillDesc: 'Şirketin öğrendiklerini aranabilir, çelişkisiz ve güncel tutar; müşteriye aynı doğru cevabı ulaştırır.',
    capabilities: [
      'Tekrarlanan destek sorularını kaynaklı ve kalıcı cevaplarda birleştirir.',
      'Eskiyen belgeyi silmeden, tarihi ve yerine geçenle arşivler.',
      'Ajanların ortak belleğindeki çelişen kuralları bulup sahibine sorar.',
    ],
  },
  {
    keys: ['aybars'],
    skills: ['Gümrük Mevzuatı', 'Sınır Ötesi Ticaret', 'AB / TR Beyannamesi', 'Lojistik İzinler'],
    skillDesc: 'Ürünlerin ülkeler arasında belgesi tam, vergisi belli ve beklemeden geçmesini sağlar.',
    capabilities: [
      'Ürünü doğru gümrük koduna, menşe belgesine ve analiz raporuna bağlar.',
      'AB ve Türkiye beyannamelerindeki tutar, ağırlık ve tanımı çapraz doğrular.',
      'Gıda ve sağlık ürünlerinin ithalat izinlerini süresi dolmadan yeniler.',
    ],
  },
  {
    keys: ['selim'],
    skills: ['Yazılım Mimarisi', 'API Entegrasyonu', 'Çoklu Dil (i18n)', 'Sistem Senkronizasyonu'],
    skillDesc: 'Farklı sistemleri ve dilleri aynı güncel bilgide buluşturur; bağlantıları hataya dayanıklı kurar.',
    capabilities: [
      'Dış servis bağlantılarını gölge modda çalıştırıp farkları yayından önce ölçer.',
      'Dil dosyalarında eksik, taşan ve anlamı kayan metinleri bulur.',
      'Aynı kaydın iki sistemde değişmesini çakışma kuralıyla çözer.',
    ],
  },
]
