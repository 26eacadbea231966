/*
 * Supplies the documents that the line starts out with, each with its history of versions and
 * their full text. The catalogue lists them as compact tuples, and document turns each one into a
 * record, taking the current version from the position in the list. Documents are bound to tasks
 * by name: the name has to equal the expectedFile of a task, and the assigned agent has to be the
 * one of that task, which the seed test checks. A new version therefore goes to the front of its
 * list, and the number of versions that the test expects goes up with it.
 */
import type { DmsDocument } from '@/wire/factory'

/**
 * One version in the order in which it is written below. The summary says what changed in this
 * version, unlike the summary of the document, which says what the document is for. The author is
 * a name to be shown, not an agent's id; it may join two names and may differ from the agent
 * assigned to the document. The date is text with day, month, year and time, and nothing here
 * sorts by it. The content is a template literal, so its lines start at the margin: any
 * indentation would become part of the document.
 */
type Version = [version: string, author: string, date: string, summary: string, content: string]

/**
 * Expects at least one version, with the newest first, and neither sorts nor compares them. The
 * first entry alone gives the document its version and is marked as current, so the two cannot
 * disagree. The requirements document, for example, lists v2.0, v1.1 and v1.0: it gets version
 * v2.0, with isCurrent true for that entry and false for the other two. Putting an older version
 * first would make that one current, whatever its number or date. The records are built anew on
 * each call, so a change to one catalogue does not reach the next.
 */
const document = (
  name: string,
  dept: string,
  icon: string,
  assignedAgentId: string,
  summary: string,
  versions: Version[],
): DmsDocument => ({
  name,
  dept,
  version: versions[0]![0],
  icon,
  assignedAgentId,
  summary,
  versions: versions.map(([version, author, date, change, content], at) => ({
    version,
    author,
    date,
    isCurrent: at === 0,
    summary: change,
    content,
  })),
})

/** What the line has produced so far, the newest version first. Each call gives fresh records to work on. */
export const getInitialDmsFilesCatalog = (): DmsDocument[] => [
  document(
    'URUN_GEREKSINIM_BELGESI.md',
    'Kapsam',
    '📝',
    'ergin',
    'İlk sürümün kapsamını, kapsam dışını ve kabul ölçütlerini bağlayan sözleşme.',
    [
      [
        'v2.0',
        'Ergin',
        '31.10.2026 14:15',
        'Kullanıcı talebiyle toptan sipariş eşiği ve 2 ekranlı Yaratım Alanı kapsamı eklendi.',
        `# ÜRÜN GEREKSİNİM BELGESİ - v2.0

## Kapsam
- Sipariş, teslimat ve tahsilat tek ekranda
- Toptan sipariş eşiği: 250 €
- Kart ve havale ile ödeme
- Yaratım Alanı: departmanlar ve ajanlar olmak üzere 2 ekran

## Kapsam Dışı
- Çoklu depo yönetimi

## Kabul Ölçütü
Yeni bir müşteri ilk siparişini 3 dakikada verebilmeli.`,
      ],
      [
        'v1.1',
        'Ergin',
        '30.10.2026 18:40',
        'Ödeme gereksinimleri ve iade akışı eklendi.',
        `# ÜRÜN GEREKSİNİM BELGESİ - v1.1

## Kapsam
- Sipariş, teslimat ve tahsilat tek ekranda
- Kart ve havale ile ödeme

## Kapsam Dışı
- Toptan sipariş
- Çoklu depo yönetimi

## Kabul Ölçütü
Yeni bir müşteri ilk siparişini 5 dakikada verebilmeli.`,
      ],
      [
        'v1.0',
        'Kutay',
        '29.10.2026 11:20',
        'İlk onaylanan temel sürüm kapsam sözleşmesi (Mühürlü Başlangıç).',
        `# ÜRÜN GEREKSİNİM BELGESİ - v1.0

## Kapsam
- Sipariş ve teslimat tek ekranda

## Kapsam Dışı
- Toptan sipariş
- Çoklu depo yönetimi

## Kabul Ölçütü
Yeni bir müşteri ilk siparişini 5 dakikada verebilmeli.`,
      ],
    ],
  ),
  document('COMPETITOR_RADAR.md', 'Keşif', '🔬', 'gorkem', 'Rakiplerin fiyatı, gücü ve pazarda boş bıraktıkları yer.', [
    [
      'v1.2',
      'Görkem',
      '31.10.2026 10:00',
      'Üç yeni rakip ve fiyat karşılaştırması eklendi.',
      `# RAKİP RADARI - v1.2

12 rakip incelendi.

- Ortalama aylık fiyat: 39 €
- En sık şikâyet: geç teslimat bildirimi
- Boşluk: Türkçe ve Yunanca birlikte çalışan yok
- Boşluk: sesli sipariş sunan yok`,
    ],
    [
      'v1.0',
      'Görkem',
      '28.10.2026 16:30',
      'İlk pazar taraması.',
      `# RAKİP RADARI - v1.0

9 rakip incelendi.

- Ortalama aylık fiyat: 45 €
- En sık şikâyet: geç teslimat bildirimi
- Boşluk: Türkçe ve Yunanca birlikte çalışan yok`,
    ],
  ]),
  document('IDEA_BOARD.md', 'Keşif', '💡', 'kutay', 'Ürünün derdi, vaadi ve ilk başarı ölçütü.', [
    [
      'v2.0',
      'Kutay',
      '31.10.2026 14:00',
      'Değer teklifi, rakip radarı ve sanal müşteri simülasyonundaki itirazlarla yenilendi.',
      `# FİKİR PANOSU - v2.0

- Dert: Siparişler telefonda ve defterde kayboluyor.
- Vaat: Sipariş dakikalar içinde onaylanır, teslim saati önceden bilinir.
- Kime: Haftada 20 siparişi geçen küçük üreticiler
- İlk ölçüt: 10 üretici, 4 hafta boyunca her gün kullanıyor.`,
    ],
    [
      'v1.0',
      'Kutay',
      '29.10.2026 09:30',
      'Kurucu vizyonundan çıkan ilk değer teklifi.',
      `# FİKİR PANOSU - v1.0

- Dert: Siparişler telefonda ve defterde kayboluyor.
- Vaat: Bütün siparişler tek ekranda.
- Kime: Küçük üreticiler
- İlk ölçüt: 10 üretici kayıt oluyor.`,
    ],
  ]),
  document('ARCHITECTURE.md', 'Mimari', '🏛️', 'mete', 'Servislerin sınırları, veri akışı ve teknoloji kararları.', [
    [
      'v1.1',
      'Mete',
      '30.10.2026 21:10',
      'Kuyruk ve belge deposu ayrı servislere taşındı.',
      `# SİSTEM MİMARİSİ - v1.1

İstemci ➔ API ➔ Kuyruk ➔ Ajanlar ➔ Belge deposu

- API: durumsuz, yatayda çoğalır
- Kuyruk: her iş en çok bir kez çalışır
- Belge deposu: her sürüm saklanır
- Bütçe: p95 < 200 ms`,
    ],
    [
      'v1.0',
      'Mete',
      '29.10.2026 15:00',
      'İlk katman çizimi.',
      `# SİSTEM MİMARİSİ - v1.0

İstemci ➔ API ➔ Ajanlar

- API: tek sunucu
- Bütçe: p95 < 400 ms`,
    ],
  ]),
  document('SCHEMA.sql', 'Mimari', '🗄️', 'mete', 'Projenin tabloları, ilişkileri ve indeksleri.', [
    [
      'v1.3',
      'Mete',
      '31.10.2026 12:45',
      'Teslimat saati ve sipariş durumu indeksi eklendi.',
      `CREATE TABLE customers (
  id BIGINT PRIMARY KEY,
  name TEXT NOT NULL
);

CREATE TABLE orders (
  id BIGINT PRIMARY KEY,
  customer_id BIGINT NOT NULL REFERENCES customers (id),
  status TEXT NOT NULL DEFAULT 'new',
  deliver_at TIMESTAMPTZ
);

CREATE INDEX orders_by_status ON orders (status, deliver_at);`,
    ],
    [
      'v1.0',
      'Mete',
      '29.10.2026 16:00',
      'İlk iki tablo.',
      `CREATE TABLE customers (
  id BIGINT PRIMARY KEY,
  name TEXT NOT NULL
);

CREATE TABLE orders (
  id BIGINT PRIMARY KEY,
  customer_id BIGINT NOT NULL REFERENCES customers (id),
  status TEXT NOT NULL
);`,
    ],
  ]),
  document(
    'DESIGN_TOKENS.json',
    'Tasarım',
    '🎨',
    'isil',
    'Bütün ekranların kullandığı renk, yazı ve boşluk değerleri.',
    [
      [
        'v2.1',
        'Işıl',
        '31.10.2026 13:20',
        'Koyu zemin ve dokunma ölçüleri son hâlini aldı.',
        `{
  "color": { "ground": "#101418", "ink": "#eef1f4", "accent": "#2f9e8f" },
  "font": { "body": 15, "small": 12 },
  "radius": 12,
  "touch": 40
}`,
      ],
    ],
  ),
  document('SETUP_REPORT.md', 'Geliştirme', '⚙️', 'demir', 'Depo, derleme ve denetim hattının kurulum raporu.', [
    [
      'v1.0',
      'Demir',
      '30.10.2026 09:15',
      'Ortam kuruldu, bütün denetimler yeşil.',
      `# KURULUM RAPORU - v1.0

- Derleme: 14 sn
- Denetimler: tür, biçim ve test, hepsi yeşil
- Eksik belge: yok`,
    ],
  ]),
  document('SPRINT_BACKLOG.md', 'Geliştirme', '📊', 'ergin', 'Sprintin işleri, sorumluları ve bitti tanımı.', [
    [
      'v1.0',
      'Ergin',
      '30.10.2026 14:00',
      'İlk sprintin iş listesi onaylandı.',
      `# SPRINT İŞ LİSTESİ - v1.0

| İş | Sorumlu | Puan |
|---|---|---|
| Sipariş formu | Damla | 5 |
| Sipariş API'si | Demir | 8 |
| Kabul testleri | Bora | 5 |

Bitti tanımı: testleri yeşil, telefonda denenmiş.`,
    ],
  ]),
  document(
    'test_factory_flow',
    'Geliştirme',
    '🧪',
    'bora',
    'Görev hattının sırayla ilerlediğini sınayan kabul testi.',
    [
      [
        'v1.0',
        'Bora',
        '31.10.2026 11:10',
        'Önce kırmızı yanan ilk kabul testi.',
        `def test_factory_flow(line):
    line.start("1.1")
    line.finish("1.1")
    assert line.next() == "1.2"
    assert line.task("1.3").is_locked`,
      ],
    ],
  ),
  document('factory_module', 'Geliştirme', '💻', 'demir', 'Kabul testini geçen en sade modülün ana hatları.', [
    [
      'v1.0',
      'Demir',
      '31.10.2026 12:00',
      'Kabul testi yeşile döndü.',
      `start(code): önkoşulları bitmiş görevi başlatır
next(): sıradaki açık görevi verir`,
    ],
  ]),
  document('PACKAGE_AUDIT.md', 'Güvenlik', '🛡️', 'bati', 'Dış paketlerin açık, lisans ve bakım denetimi.', [
    [
      'v1.1',
      'Batı',
      '31.10.2026 13:45',
      'Bakımsız iki paket değiştirildi.',
      `# PAKET DENETİMİ - v1.1

- İncelenen paket: 186
- Kritik açık: 0
- Değiştirilen paket: 2
- Lisans uyumu: 186/186`,
    ],
  ]),
  document(
    'PRIVACY_POLICY.md',
    'Hukuk',
    '⚖️',
    'tugrul',
    'Hangi verinin neden ve ne kadar tutulduğunu anlatan aydınlatma metni.',
    [
      [
        'v1.0',
        'Tuğrul',
        '29.10.2026 17:00',
        'İlk aydınlatma metni onaylandı.',
        `# GİZLİLİK POLİTİKASI - v1.0

Adınızı, adresinizi ve siparişlerinizi yalnız teslimat için kullanırız.

- Saklama süresi: son siparişten sonra 24 ay
- Silme talebi: 30 gün içinde yerine getirilir`,
      ],
    ],
  ),
  document(
    'REGULATORY_AND_IMPORT_DOSSIER.md',
    'Hukuk',
    '🛃',
    'tugrul',
    'Hedef ülkenin ürün kuralları ve gümrükte istenen belgeler.',
    [
      [
        'v1.0',
        'Tuğrul & Bora',
        '06.11.2026 18:00',
        'Yunanistan için belge zinciri tamamlandı.',
        `# MEVZUAT VE İTHALAT DOSYASI - v1.0

1. Laboratuvar analizi
2. Menşe belgesi
3. Yunanca etiket onayı
4. Gümrük beyannamesi

Eksik: Yunanca etiketin son baskısı`,
      ],
    ],
  ),
  document(
    'CONSIGNMENT_AND_CDMO_CONTRACTS.md',
    'Hukuk',
    '📜',
    'kutay',
    'Konsinye dağıtım ve fason üretim sözleşmelerinin taslakları.',
    [
      [
        'v1.0',
        'Kutay & Tuğrul',
        '06.11.2026 18:30',
        'Mülkiyeti muhafaza ve tarif gizliliği şartları yazıldı.',
        `# KONSİNYE VE FASON ÜRETİM SÖZLEŞMELERİ - v1.0

- Mal satılana kadar mülkiyet satıcıdadır.
- Sayım: her ayın ilk iş günü
- Tarif ve marka üreticiye geçmez.
- Fesih: 30 gün önceden yazılı bildirim`,
      ],
    ],
  ),
  document('STAGING_DEPLOY.log', 'Yayınlama', '🚀', 'dogan', 'Deneme ortamına dağıtımın sonucu.', [
    ['v1.0', 'Doğan', '31.10.2026 13:50', 'Sürüm deneme ortamında açıldı.', 'STAGING DEPLOY SUCCESSFUL: 200 OK'],
  ]),
]
