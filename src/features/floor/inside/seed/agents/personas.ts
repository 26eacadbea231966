import type { PersonaSeed } from '../../agents/persona'

/** The office's cast. */
export const personas: PersonaSeed[] = [
  {
    id: 'aksakallar',
    name: 'Aksakallar Meclisi',
    title: 'Yönetim Kurulu ve Strateji',
    dept: 'Yönetim & Strateji',
    progress: 95,
    activeTask: 'Üç girişimin önümüzdeki çeyreğini tek bir öncelik sırasına koyuyor.',
    projectMission:
      'Girişimlerin geri dönülmesi zor kararlarını dört farklı bakışla tartar ve kurucuya tek bir ortak öneri sunar.',
    systemPromptSample: 'Girişimlerin Aksakallar Meclisi',
    level: 'L5 Yönetim Meclisi',
    recentLogs: [
      ['14:10', 'Yeni ülke açılışı kararını karşı görüşüyle birlikte kurucuya sundu.'],
      ['11:30', 'İki girişimin çakışan bütçe isteğini ortak bir sıraya bağladı.'],
    ],
    relatedTasks: [
      [
        'M1-K1',
        'Yap, Satın Al ya da Vazgeç Kararı',
        'Tamamlandı (✓)',
        'Çekirdek sistemin büyük yatırımlarında üç yolu karşılaştırıp gerekçeli bir öneri verdi.',
      ],
      [
        'M3-Y1',
        'Büyüme Bütçesi Nöbeti',
        'Aktif Nöbet',
        'Reklam ve genişleme harcamalarının belirlenen sınırda kaldığını her hafta denetler.',
      ],
    ],
  },
  {
    id: 'kutay',
    name: 'Kutay',
    title: 'Genel Koordinatör ve Çözüm Yöneticisi',
    dept: 'Yönetim & Strateji',
    progress: 92,
    activeTask: 'Yeni müşteri görüşmelerinden çıkan itirazları tek bir teklif cümlesine indiriyor.',
    projectMission:
      'Girişimin değer önerisini, müşterisini ve haftalık hedeflerini birbirine bağlar, departmanların aynı yöne yürümesini sağlar.',
    systemPromptSample: 'Tovin Genel Koordinatörü',
    recentLogs: [
      ['14:05', 'Üç departmanın haftalık hedeflerini tek plana topladı.'],
      ['12:40', 'Beş müşteri görüşmesinin ortak itirazını strateji notuna işledi.'],
    ],
    relatedTasks: [
      [
        'WF-01',
        'Sıfırdan Ürün Yolculuğunun Yönetimi',
        'Tamamlandı (✓)',
        'İlk fikirden yayına kadar bütün departmanların sırasını kurdu ve ilk sürümü zamanında kapattı.',
      ],
      [
        'WF-15',
        'B2B Görüşme Hazırlığı',
        'Aktif Nöbet',
        'Satış görüşmesinden önce müşterinin derdini ve sorulacak ilk soruyu hazırlar.',
      ],
    ],
  },
  {
    id: 'gorkem',
    name: 'Görkem',
    title: 'Pazar ve Rakip Araştırması Uzmanı',
    dept: 'Pazar & Araştırma',
    progress: 98,
    activeTask: 'Son otuz günün pazar sinyallerini üç girişim için ayrı ayrı süzüyor.',
    projectMission:
      'Girişimin pazarındaki fiyat, rakip ve talep değişimlerini herkesten önce görür ve kaynağıyla birlikte haber verir.',
    recentLogs: [
      ['13:50', 'İki rakibin yeni fiyat listesini karşılaştırma tablosuna ekledi.'],
      ['10:20', 'Dağınık on dört haberi tek bir pazar sinyalinde birleştirdi.'],
    ],
    relatedTasks: [
      [
        'WF-05',
        'Derin Pazar Taraması',
        'Tamamlandı (✓)',
        'Yeni bir pazarın büyüklüğünü, rakiplerini ve müşteri şikâyetlerini kaynaklı bir nota çevirdi.',
      ],
      [
        'WF-09',
        'Rakip Rollerini Canlandırma',
        'Canlı Takip',
        'Rakiplerin olası hamlelerini hazır rollerle canlandırır ve değişimi anında bildirir.',
      ],
    ],
  },
  {
    id: 'ergin',
    name: 'Ergin',
    title: 'Ürün ve Proje Planlama Uzmanı',
    dept: 'Proje & Planlama',
    progress: 88,
    activeTask: 'Sesli notlardan çıkan on iki isteği kabul örnekleriyle şartnameye yazıyor.',
    projectMission:
      'Girişimin ne yapacağını ve neyi bilerek yapmayacağını, geliştirenin soru sormasına gerek bırakmadan yazar.',
    recentLogs: [
      ['13:15', 'Şartnamedeki dört belirsiz isteği örneklerle netleştirdi.'],
      ['09:45', 'Sprint listesini iki günlük işlere böldü.'],
    ],
    relatedTasks: [
      [
        'WF-01',
        'İlk Sürüm Şartnamesi',
        'Tamamlandı (✓)',
        'İlk sürümün kapsamını, kapsam dışını ve kabul örneklerini tek belgede tamamladı.',
      ],
      [
        'WF-02',
        'Yeni Özellik Kırılımı',
        'Hazır',
        'Onaylanan özelliği tek başına gösterilebilen küçük işlere ayırmayı bekliyor.',
      ],
    ],
  },
  {
    id: 'isil',
    name: 'Işıl',
    title: 'Tasarım ve Kullanıcı Deneyimi Yöneticisi',
    dept: 'Tasarım & Kreatif',
    progress: 91,
    activeTask: 'Mobil ekranlardaki üç farklı düğme biçimini tek bir kurala bağlıyor.',
    projectMission:
      'Girişimin ekranlarını kullanıcının düşünmeden ilerlediği, markanın ise hemen tanındığı bir bütün hâline getirir.',
    recentLogs: [
      ['14:20', 'Yeni yazı ölçeğini üç cihaz boyunda doğruladı.'],
      ['11:05', 'Boş ve hatalı durumlar için dört ekran çizdi.'],
    ],
    relatedTasks: [
      [
        'WF-22',
        'Estetik Prototip Stüdyosu',
        'Tamamlandı (✓)',
        'Üç tasarım yönünü gerçek içerikle deneyip seçilen yönü dokunulabilir prototipe çevirdi.',
      ],
      [
        'WF-23',
        'Kanal Görsellerinin Denetimi',
        'Aktif Nöbet',
        'Farklı platformlara giden görsellerin aynı markaya ait görünmesini izler.',
      ],
    ],
  },
  {
    id: 'alaz',
    name: 'Alaz',
    title: 'Video ve Tanıtım Filmi Yönetmeni',
    dept: 'Tasarım & Video',
    progress: 86,
    activeTask: 'Yeni özelliğin yirmi saniyelik tanıtım kurgusunda ses ve ritmi eşitliyor.',
    projectMission: 'Girişimin ne yaptığını ilk üç saniyede anlatan, sessiz izlenince de anlaşılan videolar üretir.',
    recentLogs: [
      ['13:35', 'Tanıtım videosunun dört farklı açılışını kurguladı.'],
      ['10:50', 'Eski çekimlerden altı kısa kesit ayırdı.'],
    ],
    relatedTasks: [
      [
        'WF-07',
        'Kod Temizliğinin Görsel Özeti',
        'Aktif Nöbet',
        'Yapılan temizliği kurucuya iki dakikalık karşılaştırmalı bir videoyla anlatır.',
      ],
      [
        'WF-08',
        'Arama Sayfası Videoları',
        'Hazır',
        'En çok aranan soruların cevabını kısa videolara dönüştürmeyi bekliyor.',
      ],
    ],
  },
  {
    id: 'sunay',
    name: 'Sunay',
    title: 'Sunum ve Belge Tasarımı Uzmanı',
    dept: 'Tasarım & Sunum',
    progress: 89,
    activeTask: 'Yatırımcı sunumunun rakam slaytlarını tek cümlelik sonuçlarla sadeleştiriyor.',
    projectMission: 'Girişimin karmaşık anlatısını, sunan kişi olmadan da anlaşılan belge ve sunumlara dönüştürür.',
    recentLogs: [
      ['12:55', 'On slaytlık sunumun konuşmacısız sürümünü tamamladı.'],
      ['10:10', 'Ürün belgelerini ortak kapak düzenine geçirdi.'],
    ],
    relatedTasks: [
      [
        'WF-01',
        'Ürün Hikâyesi ve Zihin Haritası',
        'Tamamlandı (✓)',
        'İlk sürümün hikâyesini on slayta ve gezilebilir tek bir haritaya yerleştirdi.',
      ],
      [
        'WF-20',
        'Gümrük Dosyası Düzeni',
        'Hazır',
        'İthalat belgelerini denetçinin kolay okuyacağı tek dosyada toplamaya hazır.',
      ],
    ],
  },
  {
    id: 'ilter',
    name: 'İlter',
    title: '3 Boyutlu Tasarım ve Harita Uzmanı',
    dept: 'Tasarım & 3D',
    progress: 84,
    activeTask: 'Yerküre sahnesindeki nesne kümelerini eski dizüstüler için hafifletiyor.',
    skills: ['3D Modelleme', 'Harita Görselleştirme', 'Etkileşimli Sahne', 'Web Grafikleri'],
    projectMission:
      'Girişimin verisini, içinde gezilebilen ve sıradan cihazlarda da akıcı kalan üç boyutlu sahnelere taşır.',
    recentLogs: [
      ['13:25', 'Harita sahnesinin ilk açılış süresini yarıya indirdi.'],
      ['09:55', 'Ürün vitrini için düz görsel yedeğini hazırladı.'],
    ],
    relatedTasks: [
      [
        'WF-18',
        'Canlı Yerküre Sahnesi',
        'Hazır',
        'Binlerce hareketli nesneyi yakınlaştıkça ayrıntı açan sahneye yerleştirmeye hazır.',
      ],
      [
        'WF-19',
        'Nakit Akışı Haritası',
        'Aktif Nöbet',
        'Girişimler arasındaki para hareketini üç boyutlu akış haritasında güncel tutar.',
      ],
    ],
  },
  {
    id: 'demir',
    name: 'Demir',
    title: 'Teknoloji ve Yazılım Altyapısı Yöneticisi',
    dept: 'Yazılım & Altyapı',
    progress: 96,
    activeTask: 'Ödeme modülünün sınırlarını ayırıp yeniden deneme kurallarını sadeleştiriyor.',
    projectMission:
      'Girişimin yazılım altyapısını, yeni özellik eklendikçe ağırlaşmayan ve tek başına sınanabilen parçalarla kurar.',
    recentLogs: [
      ['14:15', 'Gönderim kuyruğundaki çift kayıt olasılığını kapattı.'],
      ['11:45', 'Üç modülün ortak kuralını tek yerde topladı.'],
    ],
    relatedTasks: [
      [
        'WF-01',
        'Çekirdek Yazılım İskeleti',
        'Tamamlandı (✓)',
        'İlk sürümün modüllerini, aralarındaki sözleşmeleri ve deneme ortamını kurdu.',
      ],
      [
        'WF-13',
        'Sunucu Yanıt Süresi Nöbeti',
        'Aktif Nöbet',
        'En sık çağrılan uç noktaların süresini izler, bütçeyi aşanı hızlandırır.',
      ],
    ],
  },
  {
    id: 'mete',
    name: 'Mete',
    title: 'Veritabanı ve Bilgi Düzeni Yöneticisi',
    dept: 'Veritabanı & Sistem',
    progress: 93,
    activeTask: 'Büyüyen sohbet tablosunu kesinti olmadan ikiye bölecek göçü deniyor.',
    projectMission:
      'Girişimin verisini kaybolmayacak, hızla bulunacak ve gerektiğinde başka yere taşınacak biçimde düzenler.',
    recentLogs: [
      ['13:40', 'En yavaş dört sorguyu yeni dizinlerle hızlandırdı.'],
      ['08:30', 'Gece yedeğini boş bir sunucuda geri yükleyip doğruladı.'],
    ],
    relatedTasks: [
      [
        'WF-01',
        'Veri Şeması ve Kat Planı',
        'Tamamlandı (✓)',
        'İlk sürümün tablolarını, ilişkilerini ve yazma yetkilerini belirledi.',
      ],
      [
        'WF-14',
        'Varsayım Veri Kontrolü',
        'Aktif Nöbet',
        'Fikir testlerinde kullanılan verinin güncel ve kaynağı belli kalmasını sağlar.',
      ],
    ],
  },
  {
    id: 'bora',
    name: 'Bora',
    title: 'Arayüz ve Uygulama Geliştirme Uzmanı',
    dept: 'Yazılım & Arayüz',
    progress: 94,
    activeTask: 'Sipariş ekranındaki yedi dokunuşu üçe indiren akışı telefonda deniyor.',
    projectMission: 'Girişimin ekranlarını her boyda, yavaş bağlantıda ve tek elle rahat kullanılacak biçimde kodlar.',
    recentLogs: [
      ['14:00', 'Klavye açılınca kaybolan gönder düğmesini düzeltti.'],
      ['11:15', 'Üç ekranı ortak form parçalarına geçirdi.'],
    ],
    relatedTasks: [
      [
        'WF-01',
        'İlk Sürüm Ekranları',
        'Tamamlandı (✓)',
        'Tasarlanan ana akışı telefon ve masaüstünde çalışan ekranlara dönüştürdü.',
      ],
      [
        'WF-11',
        'Sesli Hat Ekranı',
        'Aktif Nöbet',
        'Telefon asistanının görüşme özetlerini gösteren ekranı yayında tutar ve iyileştirir.',
      ],
    ],
  },
  {
    id: 'damla',
    name: 'Damla',
    title: 'Test ve Kalite Kontrol Uzmanı',
    dept: 'Kalite & Test',
    progress: 92,
    activeTask: 'Son sürümün ekran görüntülerini önceki sürümle üst üste karşılaştırıyor.',
    skills: ['Otomatik Test', 'Kalite Güvencesi', 'Hata Denetimi', 'Ekran Karşılaştırma'],
    projectMission:
      'Girişimin kullanıcısından önce hatayı bulur ve düzelen hatanın bir daha geri gelmemesini güvenceye alır.',
    recentLogs: [
      ['13:55', 'Dört kullanıcı yolunu üç cihazda baştan sona geçti.'],
      ['10:35', 'Ara sıra görülen giriş hatasını tekrar üretti.'],
    ],
    relatedTasks: [
      [
        'WF-01',
        'Yayın Öncesi Kabul Turu',
        'Tamamlandı (✓)',
        'İlk sürümün bütün kabul örneklerini denedi ve kalan hataları sahipleriyle kapattı.',
      ],
      [
        'WF-12',
        'Karar Masası Kanıt Kontrolü',
        'Aktif Nöbet',
        'Meclise giden dosyalardaki ekran ve ölçüm kanıtlarının doğruluğunu denetler.',
      ],
    ],
  },
  {
    id: 'pars',
    name: 'Pars',
    title: 'Siber Güvenlik ve Sistem Koruma Uzmanı',
    dept: 'Siber Güvenlik',
    progress: 97,
    activeTask: 'Yeni bağlanan üç servisin anahtarlarını kısa ömürlü olanlarla değiştiriyor.',
    projectMission: 'Girişimin verisini ve hesaplarını yetkisiz gözlerden korur, açık bulduğunda yayını durdurabilir.',
    recentLogs: [
      ['14:25', 'Kod geçmişinde kalan iki eski anahtarı yeniletti.'],
      ['09:20', 'Yetkisiz erişim denemelerinin tümünün engellendiğini doğruladı.'],
    ],
    relatedTasks: [
      [
        'WF-04',
        'On Kalkanlı Güvenlik Turu',
        'Tamamlandı (✓)',
        'Oturum, yetki ve yükleme yollarını saldırgan gözüyle deneyip yüksek bulguları kapattı.',
      ],
      [
        'WF-25',
        'Ajan Yetki Denetimi',
        'Aktif Nöbet',
        'Ajanların kendilerine verilen basamağı aşmadığını günlük örneklerle sınar.',
      ],
    ],
  },
  {
    id: 'dogan',
    name: 'Doğan',
    title: 'Sunucu ve Kesintisiz Yayın Yöneticisi',
    dept: 'Sunucu & Bulut',
    progress: 95,
    activeTask: 'Gece trafiği için sunucu sayısını düşüren kuralı canlı ölçümlerle ayarlıyor.',
    skills: ['Sunucu Yönetimi', 'Kesintisiz Yayın', 'Bulut Altyapı', 'Yedekleme'],
    projectMission:
      'Girişimin kesintisiz yayında kalmasını, kötü bir sürümden dakikalar içinde geri dönülmesini sağlar.',
    recentLogs: [
      ['13:45', 'Yeni sürümü dört adımda kesintisiz yayına aldı.'],
      ['07:15', 'Gece nöbetinde dolmaya yaklaşan diski temizledi.'],
    ],
    relatedTasks: [
      [
        'WF-01',
        'İlk Yayın ve Geri Dönüş Yolu',
        'Tamamlandı (✓)',
        'İlk sürümü kademeli olarak açtı ve bir dakikalık geri dönüş yolunu sınadı.',
      ],
      [
        'WF-17',
        'Sunucu Çiftliği Nöbeti',
        'Aktif Nöbet',
        'Sunucuların trafikle birlikte büyüyüp küçülmesini ve bütçede kalmasını izler.',
      ],
    ],
  },
  {
    id: 'ulas',
    name: 'Ulaş',
    title: 'Sosyal Medya ve Pazarlama Yöneticisi',
    dept: 'Pazarlama & Büyüme',
    progress: 90,
    activeTask: 'Haftanın tek mesajını üç platform için ayrı dillerde yeniden yazıyor.',
    projectMission: 'Girişimi doğru kitleye, abartmadan ve her hafta tekrarlanabilen bir düzenle duyurur.',
    recentLogs: [
      ['13:30', 'Gelecek haftanın altı paylaşım taslağını takvime koydu.'],
      ['10:05', 'En çok kaydedilen içeriğin açılışını ayrıştırdı.'],
    ],
    relatedTasks: [
      [
        'WF-10',
        'Lansman Videosu Dağıtımı',
        'Aktif Nöbet',
        'Yeni özellik videolarını kanallara göre zamanlar ve ilk gün tepkisini izler.',
      ],
      [
        'WF-16',
        'Canlı Demo Duyurusu',
        'Hazır',
        'Demo günü için davet metnini ve katılım hatırlatmalarını göndermeye hazır.',
      ],
    ],
  },
  {
    id: 'koray',
    name: 'Koray',
    title: 'Müşteri İletişimi ve Satış Yöneticisi',
    dept: 'İletişim & Satış',
    progress: 87,
    activeTask: 'İlk teklifi alan dokuz işletme için kişiye özel takip notları hazırlıyor.',
    projectMission: 'Girişimin müşterisiyle ilk konuşmasından tekrar siparişine kadar ilişkiyi sıcak ve düzenli tutar.',
    recentLogs: [
      ['14:30', 'Üç bekleyen teklifin sonraki görüşme tarihini netleştirdi.'],
      ['11:20', 'Sesli asistanın anlamadığı beş soruya cevap yazdı.'],
    ],
    relatedTasks: [
      [
        'WF-15',
        'Kurumsal Müşteri Takibi',
        'Aktif Nöbet',
        'Satın alma işareti veren şirketleri onaylı iletilerle görüşmeye taşır.',
      ],
      [
        'WF-21',
        'Yatırım Masası Bilgilendirmesi',
        'Hazır',
        'Alım satım sonuçlarını müşterinin anlayacağı kısa görüşme notlarına çevirmeye hazır.',
      ],
    ],
  },
  {
    id: 'oguz',
    name: 'Oğuz',
    title: 'Finans ve Bütçe Yöneticisi',
    dept: 'Finans & Muhasebe',
    progress: 99,
    activeTask: 'Girişimlerin ay sonu nakit tahminini gerçekleşen tahsilatla güncelliyor.',
    projectMission:
      'Girişimin parasının nerede olduğunu, ne zaman biteceğini ve hangi harcamanın karşılığını verdiğini gösterir.',
    recentLogs: [
      ['08:05', 'Gece kapanışındaki tek farkın nedenini buldu ve kapattı.'],
      ['07:30', 'Haftalık nakit akışı özetini kurucu kokpitine koydu.'],
    ],
    relatedTasks: [
      [
        'WF-06',
        'Tanıtım Bütçesi Kapanışı',
        'Tamamlandı (✓)',
        'Tanıtım harcamalarını gelen satışlarla eşleştirip edinme maliyetini çıkardı.',
      ],
      [
        'WF-24',
        'Eğitim Girişimi Bütçesi',
        'Aktif Nöbet',
        'Müfredat üretiminin aylık giderini izler ve sınır aşılmadan haber verir.',
      ],
    ],
  },
  {
    id: 'tugrul',
    name: 'Tuğrul',
    title: 'Hukuk ve Mevzuat Danışmanı',
    dept: 'Hukuk & Uyum',
    progress: 94,
    activeTask: 'Yeni ortaklık sözleşmesindeki ayrılma ve gizlilik maddelerini sadeleştiriyor.',
    projectMission: 'Girişimin sözleşmelerini, veri kurallarını ve izinlerini sorun doğmadan önce düzene koyar.',
    recentLogs: [
      ['12:50', 'Gizlilik metnini toplanan verilerle satır satır eşleştirdi.'],
      ['09:35', 'Süresi yaklaşan iki iznin yenileme dosyasını hazırladı.'],
    ],
    relatedTasks: [
      [
        'WF-04',
        'Kişisel Veri Uyum Denetimi',
        'Tamamlandı (✓)',
        'Saklanan kişisel verileri gerekçeleriyle eşleştirip fazlalıkları sildirdi.',
      ],
      [
        'WF-26',
        'Departman Sorumluluk Haritası',
        'Aktif Nöbet',
        'Şirket haritasındaki imza ve sorumluluk sınırlarını güncel tutar.',
      ],
    ],
  },
  {
    id: 'deniz',
    name: 'Deniz',
    title: 'Müşteri Destek ve Şirket Belleği Yöneticisi',
    dept: 'Müşteri İlişkileri',
    progress: 93,
    activeTask: 'Geçen haftanın destek sorularını bilgi bankasındaki cevaplarla birleştiriyor.',
    projectMission:
      'Girişimin öğrendiklerini kaybolmadan saklar ve müşterinin sorusuna aynı doğru cevabı her seferinde verir.',
    recentLogs: [
      ['13:20', 'On sekiz destek sorusunu altı kalıcı cevaba indirdi.'],
      ['10:00', 'Eskiyen dört belgeyi tarihiyle arşive kaldırdı.'],
    ],
    relatedTasks: [
      [
        'WF-27',
        'Yayın Bilgisi Arşivi',
        'Tamamlandı (✓)',
        'Yayın adımlarını, geri dönüş notlarını ve alınan dersleri tek arşivde topladı.',
      ],
      [
        'WF-28',
        'Sunum Belleği',
        'Aktif Nöbet',
        'Sunumlarda kullanılan güncel rakam ve hikâyeleri herkesin bulacağı yerde tutar.',
      ],
    ],
  },
]
