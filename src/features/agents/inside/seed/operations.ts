import type { DepartmentSeed } from './form'

export const release = (project: string): DepartmentSeed => ({
  id: 'devreye_alma',
  code: 'dv',
  icon: '🚀',
  name: 'Devreye Alma ve Sunucu Operasyonları',
  naturalDesc: 'Sürümleri kesintisiz yayına alır; sunucuları, sertifikaları ve yedekleri ayakta tutar.',
  agents: [
    {
      id: 'devreye-sre',
      name: 'Doğan (Sunucu ve Bulut Operatörü)',
      avatar: '🛰️',
      roleTitle: 'Altyapı Sorumlusu',
      duty: 'Sunucuları izler, yayını ve geri dönüşü yönetir.',
      roleDesc: 'Yayını küçük adımlarla açar; ölçütler bozulursa beklemeden önceki sürüme döner.',
      tasks: [
        [`${project} Kesintisiz Yayın Hattı`, 'Yeni sürümü kademeli açar ve geri dönüşü tek komuta indirir.', 90],
        ['Sunucu İzleme Alarmları', 'Disk, bellek ve yanıt süresi için eşikler ve alarmlar kurar.', 70],
      ],
    },
    {
      id: 'devreye-store',
      name: 'Hulgu (Mobil Mağaza Dağıtımı & Ödeme Geçitleri)',
      avatar: '📱',
      roleTitle: 'Mağaza ve Ödeme Sorumlusu',
      roleDesc: 'Mağaza kurallarını önceden denetler, ödeme geçitlerini sınama kartlarıyla dener.',
      tasks: [
        ['Mağaza Yayın Paketi', 'Açıklama, görseller ve gizlilik beyanıyla yayın paketini hazırlar.', 50],
        ['Ödeme Geçidi Bağlantısı', 'Ödeme, iade ve başarısız kart akışlarını sınama ortamında kurar.', 35],
      ],
    },
  ],
  steps: [
    [`${project} Sunucu Kurulumu`, 'Üretim ve sınama sunucuları ayakta.', 100],
    [`${project} Alan Adı ve SSL`, 'Sertifikalar kendiliğinden yenileniyor.', 100],
    [`${project} Otomatik Yedekleme`, 'Gece yedekleri alınıyor; dönüş provası sürüyor.', 85],
    ['Mağaza Hesapları', 'Geliştirici hesapları onay bekliyor.', 50],
  ],
  routines: [
    ['Canlılık Yoklaması', 'Servislerin yanıtını ve sertifika süresini yoklar.', 'Her 60 saniye', 'Yanıt < 500 ms'],
    [
      'Gece Yedeği',
      'Veritabanını ve dosyaları yedekler, bütünlüğünü doğrular.',
      'Her gün 03:00',
      `/backups/${project.toLowerCase()}`,
    ],
  ],
  documents: [
    {
      title: `${project} Yayın ve Geri Dönüş Kılavuzu`,
      format: 'YAML/MD',
      agentId: 'devreye-sre',
      agentName: 'Doğan',
      versions: [
        ['v1.0', '07.09.2026', 'Yayın adımları.', 'Derle, sınama ortamında dene, kademeli aç.'],
        ['v1.1', '14.10.2026', 'Geri dönüş eşikleri eklendi.', 'Hata oranı %1 üstüne çıkarsa önceki sürüme dön.'],
      ],
    },
  ],
  history: [['Sunucu bakımı', 'Güvenlik güncellemeleri kesintisiz uygulandı.', '40 dk önce', '✅ Sağlıklı']],
})

export const security = (project: string): DepartmentSeed => ({
  id: 'guvenlik',
  code: 'gv',
  icon: '🛡️',
  name: 'Siber Güvenlik ve Denetim',
  naturalDesc: 'Açıkları saldırgandan önce bulur; anahtarları ve erişimleri denetim altında tutar.',
  agents: [
    {
      id: 'guvenlik-pentest',
      name: 'Batı (Zaafiyet ve Güvenlik Muhafızı)',
      avatar: '🛡️',
      roleTitle: 'Güvenlik Denetçisi',
      duty: 'Uygulamayı saldırgan gözüyle sınar.',
      roleDesc: 'Bulduğu her açığı yeniden üretilebilir adımlarla ve çözüm önerisiyle yazar.',
      tasks: [
        [`${project} Güvenlik Taraması`, 'Giriş, yetki ve dosya yüklemeyi bilinen saldırılara karşı sınar.', 80],
        ['Bağımlılık Denetimi', 'Kullanılan paketlerdeki bilinen açıkları ve yamaları listeler.', 65],
      ],
    },
    {
      id: 'guvenlik-secrets',
      name: 'Pars (Gizli Anahtar ve Kasa Muhafızı)',
      avatar: '🔐',
      roleTitle: 'Anahtar Kasası Sorumlusu',
      roleDesc: 'Hiçbir anahtarın kodda ya da kayıtta açık durmamasını sağlar.',
      tasks: [
        ['Anahtar Yenileme Takvimi', 'Her anahtarın yenilenme tarihini ve sorumlusunu tutar.', 75],
        ['Kodda Sızıntı Taraması', 'Depo geçmişinde açık kalmış anahtar arar.', 100],
        ['Erişim Yetkisi Gözden Geçirme', 'Kullanılmayan yetkileri bulur ve kaldırılmasını önerir.', 40],
      ],
    },
  ],
  steps: [
    [`${project} Erişim Politikası`, 'Kimin neye eriştiği yazıldı.', 100],
    [`${project} Anahtar Kasası`, 'Bütün anahtarlar kasaya taşındı.', 100],
    ['Olay Müdahale Planı', 'Görev dağılımı yazılıyor.', 60],
  ],
  routines: [
    [
      'Günlük Açık Taraması',
      'Yeni duyurulan açıkları kullanılan paketlerle karşılaştırır.',
      'Her gün 05:00',
      'Kritik ve yüksek',
    ],
  ],
  documents: [
    {
      title: `${project} Güvenlik Denetim Raporu`,
      format: 'PDF/MD',
      agentId: 'guvenlik-pentest',
      agentName: 'Batı',
      versions: [
        ['v1.0', '16.09.2026', 'İlk denetimin bulguları.', 'İki orta, bir düşük önemde bulgu.'],
        ['v1.1', '12.10.2026', 'Bulgular kapatıldı.', 'Bütün bulgular yeniden sınandı ve kapatıldı.'],
      ],
    },
  ],
  history: [['Sızıntı taraması', 'Depo geçmişinde açık anahtar bulunmadı.', '2 saat önce', '✅ Temiz (A+)']],
})
