/*
 * Builds the starting content of the legal and finance departments from a project's name. The two
 * functions are independent and return new data on each call. Agent ids link the agents to their
 * documents and to the automations table, so they have to stay the same in all three places.
 */
import type { DepartmentSeed } from './form'

/**
 * Four titles take the project's name: two tasks, one step and the document, as in 'Atlas Kullanım
 * Koşulları'. The last step has progress 0, which is a real value for work not yet begun, so test
 * for a missing number and not for a falsy one.
 */
export const legal = (project: string): DepartmentSeed => ({
  id: 'hukuk',
  code: 'hk',
  icon: '⚖️',
  name: 'Hukuk',
  naturalDesc: 'Sözleşmeleri, kişisel verileri ve mevzuatı izler; riski imzadan önce gösterir.',
  agents: [
    {
      id: 'hukuk-mevzuat',
      name: 'Tuğrul',
      avatar: '⚖️',
      roleTitle: 'Mevzuat ve Sözleşme Danışmanı',
      roleDesc: 'Maddeyi sade dille açıklar, riskini ve seçeneğini yanına yazar.',
      tasks: [
        [`${project} Kullanım Koşulları`, 'Hizmetin koşullarını ve sınırlarını sade dille yazar.', 90],
        [`${project} Kişisel Veri Aydınlatması`, 'Hangi verinin neden ve ne kadar tutulduğunu anlatır.', 80],
        ['Tedarikçi Sözleşmesi İncelemesi', 'Sözleşmedeki riskli maddeleri ve önerilen değişikliği listeler.', 50],
        ['Mevzuat Değişiklik Özeti', 'Ayın değişikliklerini ve projeye etkisini özetler.', 35],
      ],
    },
  ],
  steps: [
    [`${project} Şirket Belgeleri`, 'Kuruluş ve yetki belgeleri tamam.', 100],
    ['Gizlilik Metinleri', 'Metinler yayında.', 100],
    ['Sözleşme Arşivi', 'Eski sözleşmeler taranıyor.', 60],
    ['Marka Tescili', 'Başvuru dosyası hazırlanacak.', 0],
  ],
  routines: [
    [
      'Haftalık Mevzuat Taraması',
      'Resmî duyurulardan projeyi ilgilendirenleri ayıklar.',
      'Her pazartesi 08:00',
      'Türkiye ve AB',
    ],
  ],
  documents: [
    {
      title: `${project} Sözleşme ve Gizlilik Dosyası`,
      format: 'PDF/MD',
      agentId: 'hukuk-mevzuat',
      agentName: 'Tuğrul',
      versions: [
        ['v1.0', '10.09.2026', 'Kullanım koşulları.', 'Hizmetin kapsamı, ücret ve sona erme.'],
        ['v1.2', '16.10.2026', 'Veri saklama süreleri eklendi.', 'Hesap verileri kapanıştan 30 gün sonra silinir.'],
      ],
    },
  ],
  history: [['Gizlilik metni yenilendi', 'Saklama süreleri açıkça yazıldı.', '3 saat önce', '✅ Onaylı']],
})

/**
 * The agent's id is 'hukuk-maliyet' although it stands in 'finans'; its four automations and the
 * budget document are found by that id, so the prefix must not be used to tell the department.
 * Figures in the texts, such as the %8 and %4 below plan, are plain wording and follow from no
 * calculation here.
 */
export const finance = (project: string): DepartmentSeed => ({
  id: 'finans',
  code: 'fn',
  icon: '💶',
  name: 'Finans',
  naturalDesc: 'Geliri, gideri ve nakdi izler; her harcamanın karşılığını gösterir.',
  agents: [
    {
      id: 'hukuk-maliyet',
      name: 'Oğuz (Bütçe ve Maliyet Denetçisi)',
      avatar: '🧮',
      roleTitle: 'Bütçe Denetçisi',
      roleDesc: 'Gideri kaynağına kadar izler ve tasarrufu rakamla önerir.',
      tasks: [
        [`${project} Aylık Bütçe`, 'Gelir, gider ve nakit durumunu planla karşılaştırır.', 75],
        ['Sunucu ve Model Maliyeti', 'Kullanım başına maliyeti ve en pahalı işleri gösterir.', 60],
        ['Fatura Takibi', 'Vadesi yaklaşan ve geciken faturaları listeler.', 45],
      ],
    },
  ],
  steps: [
    [`${project} Hesap Planı`, 'Gelir ve gider kalemleri tanımlandı.', 100],
    ['Fatura Bağlantısı', 'Faturalar ERP’den okunuyor; eşleştirme deneniyor.', 70],
    ['Nakit Akışı Tahmini', 'Üç aylık tahmin kurulacak.', 25],
  ],
  routines: [
    [
      'Günlük Harcama Özeti',
      'Dünün harcamalarını kalemlere göre toplar ve sapmayı yazar.',
      'Her gün 08:30',
      'Sapma eşiği %15',
    ],
  ],
  documents: [
    {
      title: `${project} Bütçe ve Maliyet Tablosu`,
      format: 'MD',
      agentId: 'hukuk-maliyet',
      agentName: 'Oğuz',
      versions: [
        ['v1.0', '05.09.2026', 'Yıllık bütçe taslağı.', 'Sunucu, model kullanımı, reklam ve danışmanlık.'],
        ['v1.1', '18.10.2026', 'Gerçekleşen giderler işlendi.', 'Model kullanımı planın %8 altında.'],
      ],
    },
  ],
  history: [['Ekim bütçesi kapandı', 'Gider planın %4 altında kaldı.', 'Dün', '✅ Tamamlandı']],
})
