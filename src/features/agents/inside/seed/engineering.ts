/*
 * Builds the starting content of the software department for one project. The caller passes the
 * project's name, which is written into some titles, and gets back plain data with agents, steps,
 * routines, documents and history. The parts are tied together by agent ids: documents name their
 * agent by id, and the automations table is keyed by the same ids. Nothing is kept between calls,
 * so each call returns a fresh object that can be changed without touching another project's copy.
 */
import type { DepartmentSeed } from './form'

/**
 * With project 'Atlas' the first task of 'yazilim-db' and the first document both become 'Atlas
 * Veritabanı Şeması'; keep the two wordings alike if they are meant to be read as the same work.
 * Rows are positional tuples: swapping title and desc still compiles, since both are strings. Put
 * a new document version at the end of its list, as v1.2 is here, because the last one is shown.
 * Renaming 'yazilim-db', 'yazilim-backend' or 'yazilim-qa' also means renaming its key in
 * automations, and agentId in the documents where it occurs. 'yazilim-gateway' leaves out duty,
 * vision and quarterlyGoals, which readers must treat as optional.
 */
export const engineering = (project: string): DepartmentSeed => ({
  id: 'yazilim',
  code: 'yz',
  icon: '💻',
  name: 'Mimari, Yazılım, Veritabanı ve Test',
  naturalDesc: 'Ürünü tasarlar, yazar ve sınar; veriyi kaybetmeden büyüyen bir yapı kurar.',
  agents: [
    {
      id: 'yazilim-db',
      name: 'Mete',
      avatar: '🗄️',
      roleTitle: 'Veritabanı Mimarı',
      duty: 'Şemayı, indeksleri ve göçleri yönetir.',
      roleDesc: 'Her şema değişikliğini geri alınabilir bir göçle yapar ve sorguları ölçerek hızlandırır.',
      vision: 'Hiçbir kayıt kaybolmadan değişen bir şema.',
      quarterlyGoals: 'Bütün yavaş sorgular 50 ms altında.',
      tasks: [
        [`${project} Veritabanı Şeması`, 'Tabloları, ilişkileri ve kısıtları göç dosyalarıyla kurar.', 100],
        ['Arama İndeksleri', 'En çok aranan alanlara indeks ekler ve sorgu sürelerini ölçer.', 80],
        ['Yedekten Dönüş Provası', 'Son yedekten boş bir sunucuya dönüşü dener ve süresini yazar.', 30],
      ],
    },
    {
      id: 'yazilim-backend',
      name: 'Demir',
      avatar: '⚙️',
      roleTitle: 'Sunucu Yazılımı Geliştiricisi',
      duty: 'API sözleşmelerini ve iş kurallarını yazar.',
      roleDesc: 'Önce sözleşmeyi ve testini yazar, sonra kodu; her hatayı anlaşılır bir yanıtla döndürür.',
      vision: 'Sözleşmesi testle korunan uç noktalar.',
      quarterlyGoals: 'Bütün uç noktalar için sözleşme testi.',
      tasks: [
        [`${project} API Sözleşmeleri`, 'Uç noktaların isteklerini, yanıtlarını ve hatalarını yazar.', 95],
        ['Ödeme Akışı Servisi', 'Ödemeyi bir kez işler, yarıda kalanı kaldığı yerden sürdürür.', 60],
        ['Arka Plan İş Kuyruğu', 'Uzun işleri sıraya alır ve yeniden denemeleri yönetir.', 50],
      ],
    },
    {
      id: 'yazilim-frontend',
      name: 'Damla',
      avatar: '🖥️',
      roleTitle: 'Arayüz Geliştiricisi',
      duty: 'Ekranları hızlı ve erişilebilir kurar.',
      roleDesc: 'Çizilen akışı yavaş ağda da takılmayan bir arayüze çevirir.',
      vision: 'İlk ekran bir saniyede.',
      quarterlyGoals: 'Ana ekranların açılış süresi yarıya insin.',
      tasks: [
        [`${project} Ana Ekranları`, 'Liste, ayrıntı ve form ekranlarını tasarıma göre kurar.', 75],
        ['Çevrimdışı Davranış', 'Bağlantı kesildiğinde yazılanı saklar ve dönünce gönderir.', 45],
      ],
    },
    {
      id: 'yazilim-qa',
      name: 'Bora',
      avatar: '🧪',
      roleTitle: 'Test ve Kalite Mühendisi',
      duty: 'Ana yolları her sürümde baştan yürür.',
      roleDesc: 'Kabul ölçütlerini teste çevirir ve kırmızı testle hiçbir sürümü geçirmez.',
      vision: 'Aynı hata ikinci kez çıkmasın.',
      quarterlyGoals: 'Ana yolların tamamı uçtan uca testte.',
      tasks: [
        [`${project} Uçtan Uca Test Paketi`, 'Ana yolları gerçek tarayıcıda baştan sona sınar.', 70],
        ['Yük Testi', 'Beklenen yükün üç katında yanıt sürelerini ölçer.', 25],
      ],
    },
    {
      id: 'yazilim-gateway',
      name: 'Sinan',
      avatar: '🌉',
      roleTitle: 'Ağ Geçidi Mimarı',
      roleDesc: 'İstekleri doğru servise götürür, sınırları ve zaman aşımlarını tek yerde tutar.',
      tasks: [['Servis Geçidi Kuralları', 'Yönlendirme, hız sınırı ve zaman aşımı kurallarını yazar.', 55]],
    },
  ],
  steps: [
    [`${project} Depo ve Geliştirme Ortamı`, 'Kod deposu, dallar ve yerel ortam hazır.', 100],
    [`${project} Veritabanı Kurulumu`, 'Şema ilk göçle kuruldu.', 100],
    [`${project} Sürekli Test Hattı`, 'Her değişiklik testten geçiyor; yük testi eksik.', 80],
    ['Sürüm Notu Üretimi', 'Değişikliklerden sürüm notu çıkarılıyor.', 40],
  ],
  routines: [
    ['Gece Test Koşusu', 'Bütün test paketini koşar ve kırılanları açar.', 'Her gün 02:00', 'Ana dal'],
    ['Yavaş Sorgu Taraması', '50 ms üstündeki sorguları bulur ve indeks önerir.', 'Her 6 saat', 'P95 < 50 ms'],
  ],
  documents: [
    {
      title: `${project} Veritabanı Şeması`,
      format: 'SQL/MD',
      agentId: 'yazilim-db',
      agentName: 'Mete (Veritabanı Mimarı)',
      versions: [
        ['v1.0', '02.09.2026', 'İlk tablolar.', 'create table customers (id bigint primary key, name text not null);'],
        [
          'v1.1',
          '19.09.2026',
          'Sipariş tablosu ve yabancı anahtarlar.',
          'create table orders (id bigint primary key, customer_id bigint references customers);',
        ],
        ['v1.2', '17.10.2026', 'Arama indeksleri.', 'create index orders_by_customer on orders (customer_id);'],
      ],
    },
    {
      title: `${project} Yedekleme ve Göç Planı`,
      format: 'MD',
      agentId: 'yazilim-db',
      agentName: 'Mete (Veritabanı Mimarı)',
      versions: [
        [
          'v1.0',
          '25.09.2026',
          'Göçlerin sırası ve geri dönüşü.',
          'Her göçten önce yedek alınır; geri dönüş betiği göçle birlikte yazılır.',
        ],
      ],
    },
    {
      title: `${project} API Sözleşmesi`,
      format: 'JSON/MD',
      agentId: 'yazilim-backend',
      agentName: 'Demir',
      versions: [
        ['v1.0', '28.09.2026', 'Uç noktalar ve hata biçimi.', 'GET /orders, POST /orders. Hata: {"detail": "…"}'],
      ],
    },
  ],
  history: [
    ['Arama indeksleri eklendi', 'En yavaş üç sorgu 12 ms altına indi.', 'Az önce', '✅ Tamamlandı'],
    ['Gece test koşusu', '412 testin tamamı geçti.', '3 saat önce', '✅ Sağlıklı'],
  ],
})
