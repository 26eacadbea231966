import type { DevizadiRun } from '../../runs/run'

/** Runs of an earlier day, newest first. They tell of their first steps only. */
export const runHistory: DevizadiRun[] = [
  {
    id: 'RUN-9481',
    trigger: 'manual',
    status: 'success',
    target: 'M1 Fikirden Ürüne',
    line: 'M1',
    date: '10 dk önce',
    duration: '4.2s',
    stepsCount: 12,
    preparedActions: [
      'Şartname taslağı kurucu onayına hazır',
      'Göç dosyaları staging için hazır',
      'Yetki matrisi sınandı',
    ],
    agent: 'Kutay & Aksakallar',
    steps: [
      {
        name: 'M1-1 Fikir & Pazar Doğrulama',
        status: 'success',
        duration: '0.6s',
        output: 'Beş rakip karşılaştırıldı, fikir devam puanı aldı.',
      },
      {
        name: 'M1-2 Kurucu Strateji & Hedefler',
        status: 'success',
        duration: '0.5s',
        output: 'Üç aylık hedefe bağlı bir sayfalık plan çıktı.',
      },
      {
        name: 'M1-3 Şartname (PRD & EGM)',
        status: 'success',
        duration: '0.9s',
        output: 'Dört onay kuralı geçti, açık engel kalmadı.',
      },
      {
        name: 'M1-4 Mimari & Clean Arch',
        status: 'success',
        duration: '0.8s',
        output: 'Modül sınırları çizildi, ters bağımlılık yok.',
      },
      {
        name: 'M1-5 Veritabanı & Migrations',
        status: 'success',
        duration: '0.7s',
        output: 'Üç göç ileri ve geri yönde denendi.',
      },
      {
        name: 'M1-6 Güvenlik & RBAC Gate',
        status: 'success',
        duration: '0.4s',
        output: 'Yetkisiz hesap gizli alanlara ulaşamadı.',
      },
    ],
  },
  {
    id: 'RUN-9480',
    trigger: 'webhook',
    status: 'failed',
    target: 'M2 Pazarlama & Satış',
    line: 'M2',
    date: '42 dk önce',
    duration: '2.1s',
    stepsCount: 8,
    preparedActions: ['Üç pazar sinyali karta dönüştürüldü', 'Kampanya taslağı yarıda kaldı'],
    agent: 'Ulaş & Görkem',
    canRetry: true,
    steps: [
      {
        name: 'M2-1 Pazar Radarı & Trendler',
        status: 'success',
        duration: '0.9s',
        output: 'Son 30 günden üç güçlü sinyal seçildi.',
      },
      {
        name: 'M2-2 Kampanya & İçerik Üretimi',
        status: 'failed',
        duration: '1.2s',
        error: 'Görsel kaynağı süresinde cevap vermedi, taslak tamamlanamadı.',
      },
    ],
  },
  {
    id: 'RUN-9479',
    trigger: 'schedule',
    status: 'success',
    target: 'M3 Günlük Canlı Operasyon',
    line: 'M3',
    date: '2 saat önce',
    duration: '6.4s',
    stepsCount: 15,
    preparedActions: ['Sabah brifingi kokpite kondu', 'Mutabakat raporu arşivlendi'],
    agent: 'Oğuz CFO & Demir',
    steps: [
      {
        name: 'M3-1 07:00 Sabah Kokpit Brifingi',
        status: 'success',
        duration: '1.1s',
        output: 'Gece biten 14 iş ve bekleyen 2 karar özetlendi.',
      },
      {
        name: 'M3-2 B2B Sipariş & Stok Kontrolü',
        status: 'success',
        duration: '1.6s',
        output: '37 sipariş stokla eşleşti, 1 kalem için alım önerildi.',
      },
      {
        name: 'M3-3 Finans & Kasa Mutabakatı',
        status: 'success',
        duration: '1.4s',
        output: 'Girişimlerin kasası kuruşuna kadar tuttu.',
      },
    ],
  },
]
