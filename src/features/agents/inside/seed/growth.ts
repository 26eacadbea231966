/*
 * Builds the starting content of three departments that face the customer: marketing, sales and
 * support. Each is a separate function of the project's name and returns a new object of the same
 * shape, so they can be called in any order and share no state. Agent ids do not reliably begin
 * with their department's id, so membership follows from the agents list an agent stands in, not
 * from its id. The same ids serve as keys in the automations table and as agentId in the
 * documents.
 */
import type { DepartmentSeed } from './form'

/**
 * The project's name goes into three titles: the first task, the first step and the document. For
 * 'Atlas' the document is 'Atlas İçerik ve Kampanya Planı'; an empty name would leave a leading
 * space. 'pazarlama-sosyal' and 'pazarlama-reklam' have three automations each, while
 * 'pazarlama-video' has no key in that table, so a lookup by agent id must cope with undefined.
 * Times in history, such as '25 dk önce', are fixed text and do not age.
 */
export const marketing = (project: string): DepartmentSeed => ({
  id: 'pazarlama',
  code: 'pz',
  icon: '📣',
  name: 'Pazarlama, Sosyal Medya ve Reklam',
  naturalDesc: 'Ürünü doğru kişilere anlatır; içeriği, reklamı ve videoyu tek takvimde yürütür.',
  agents: [
    {
      id: 'pazarlama-sosyal',
      name: 'Ulaş (Topluluk ve Sosyal Medya Yöneticisi)',
      avatar: '💬',
      roleTitle: 'Topluluk Yöneticisi',
      duty: 'Yayın takvimini ve yanıtları yürütür.',
      roleDesc: 'Her kanalın diline göre yazar; sorulara aynı gün yanıt verir.',
      tasks: [
        [`${project} Yayın Takvimi`, 'Dört haftalık içerik planını kanallara göre hazırlar.', 70],
        ['Topluluk Soru Özeti', 'Haftanın sorularını ve önerilerini ürün ekibine taşır.', 50],
      ],
    },
    {
      id: 'pazarlama-reklam',
      name: 'Gökmen (Büyüme ve Reklam Stratejisti)',
      avatar: '📈',
      roleTitle: 'Büyüme Stratejisti',
      roleDesc: 'Küçük bütçelerle dener, işe yarayanı büyütür, yaramayanı durdurur.',
      tasks: [['Reklam Deneme Planı', 'Üç kitle ve üç mesajı küçük bütçeyle karşılaştırır.', 40]],
    },
    {
      id: 'pazarlama-video',
      name: 'Alaz (AI Video ve Prodüksiyon Direktörü)',
      avatar: '🎬',
      roleTitle: 'Video Yönetmeni',
      roleDesc: 'Senaryodan altyazıya kısa tanıtım filmleri üretir.',
      tasks: [['Otuz Saniyelik Tanıtım Filmi', 'Senaryo, sahne listesi ve altyazıyla kısa bir film hazırlar.', 30]],
    },
  ],
  steps: [
    [`${project} Sosyal Hesapları`, 'Hesaplar açıldı ve marka görselleri yüklendi.', 100],
    ['İçerik Takvimi', 'İlk ayın takvimi hazır; ikincisi yazılıyor.', 65],
    ['Reklam Ölçümü', 'Dönüşüm izleme kurulacak.', 20],
  ],
  routines: [
    ['Günlük Yayın', 'Takvimdeki içeriği yayımlar ve ilk saatin tepkisini ölçer.', 'Her gün 12:00', '3 kanal'],
  ],
  documents: [
    {
      title: `${project} İçerik ve Kampanya Planı`,
      format: 'MD',
      agentId: 'pazarlama-sosyal',
      agentName: 'Ulaş',
      versions: [
        ['v1.0', '30.09.2026', 'İlk ayın içerik planı.', 'Haftada üç gönderi, bir video, bir müşteri hikâyesi.'],
      ],
    },
  ],
  history: [['Haftanın gönderileri hazır', 'Üç gönderi kurucunun onayını bekliyor.', '25 dk önce', '⏳ Onayda']],
})

/**
 * One agent, 'satis-b2b', carries the whole department: three tasks, the document and nine entries
 * in the automations table all hang on that id. The guide has two versions, and v2.0 is the one on
 * show because it stands last. Routine rows are title, desc, schedule and target, all strings, so
 * the compiler will not notice two of them changing places.
 */
export const sales = (project: string): DepartmentSeed => ({
  id: 'satis',
  code: 'sat',
  icon: '💼',
  name: 'Satış',
  naturalDesc: 'Doğru müşteriyi bulur, teklifi hazırlar ve görüşmeyi sonuca götürür.',
  agents: [
    {
      id: 'satis-b2b',
      name: 'Kutay (Kurumsal Satış ve B2B Uzmanı)',
      avatar: '🤝',
      roleTitle: 'Kurumsal Satış Uzmanı',
      roleDesc: 'Her görüşmeden önce müşterinin işini okur; teklifini onun rakamlarıyla kurar.',
      tasks: [
        [`${project} Kurumsal Teklif Dosyası`, 'Kapsamı, fiyatı ve geri kazanım süresini tek dosyada sunar.', 85],
        ['Aday Müşteri Listesi', 'Uygun firmaları büyüklük, ihtiyaç ve yetkiliyle listeler.', 60],
        ['Görüşme Sonrası Takip', 'Görüşmenin özetini ve sonraki adımı aynı gün yazar.', 45],
      ],
    },
  ],
  steps: [
    [`${project} Fiyat Listesi`, 'Paketler ve indirim sınırları yazıldı.', 100],
    ['Satış Hattı Aşamaları', 'Aşamalar tanımlandı, geçiş ölçütleri deneniyor.', 75],
    ['Teklif Şablonu', 'İlk şablon müşteriyle deneniyor.', 50],
  ],
  routines: [
    [
      'Açık Teklif Hatırlatması',
      'Üç gündür yanıtsız teklifler için takip metni hazırlar.',
      'Her gün 10:30',
      'Yanıtsız 3 gün',
    ],
  ],
  documents: [
    {
      title: `${project} Satış ve Teklif Rehberi`,
      format: 'MD',
      agentId: 'satis-b2b',
      agentName: 'Kutay (Kurumsal Satış)',
      versions: [
        ['v1.0', '09.09.2026', 'Paketler ve fiyatlar.', 'Başlangıç, Ekip ve Kurumsal paketleri.'],
        [
          'v2.0',
          '21.10.2026',
          'İtirazlar ve yanıtları eklendi.',
          'En sık beş itiraz, her biri için bir müşteri örneği.',
        ],
      ],
    },
  ],
  history: [['Kurumsal teklif gönderildi', 'İlk görüşme perşembe gününe kondu.', '1 saat önce', '✅ Tamamlandı']],
})

/**
 * Both agents keep ids that begin with 'satis', although the department's id is 'musteri_destek'.
 * Changing them to match would cut them off from their automations, eight for 'satis-asistan' and
 * three for 'satis-sesli', and would leave the document's agentId pointing at nobody. The progress
 * of the steps, 100, 70 and 30, is written by hand and not worked out from the tasks.
 */
export const support = (project: string): DepartmentSeed => ({
  id: 'musteri_destek',
  code: 'md',
  icon: '🤝',
  name: 'Müşteri Destek',
  naturalDesc: 'Müşterinin sorusunu ilk temasta çözer; yinelenen sorunları ürüne geri taşır.',
  agents: [
    {
      id: 'satis-asistan',
      name: 'Deniz (Müşteri İletişim Temsilcisi)',
      avatar: '💁',
      roleTitle: 'Müşteri Temsilcisi',
      duty: 'Yazılı kanallardaki soruları yanıtlar.',
      roleDesc: 'Müşterinin geçmişini okuyup yazar; emin olmadığı konuda söz vermez.',
      tasks: [
        [`${project} Destek Yanıt Şablonları`, 'En sık yirmi soru için kısa ve içten yanıtlar yazar.', 80],
        ['Müşteri Bülteni', 'Ayın yeniliklerini ve ipuçlarını anlatan bülteni hazırlar.', 55],
      ],
    },
    {
      id: 'satis-sesli',
      name: 'Koray (Sesli Asistan ve Telefon Ajanı)',
      avatar: '📞',
      roleTitle: 'Telefon Asistanı',
      roleDesc: 'Aramaları karşılar, randevu alır ve gerekirse insana aktarır.',
      tasks: [['Telefon Karşılama Akışı', 'Karşılama, yönlendirme ve insana aktarma adımlarını yazar.', 35]],
    },
  ],
  steps: [
    [`${project} Destek Kanalları`, 'E-posta ve mesaj hattı açık.', 100],
    ['Bilgi Bankası', 'İlk kırk yazı yayında.', 70],
    ['Memnuniyet Ölçümü', 'Görüşme sonrası soru deneniyor.', 30],
  ],
  routines: [
    [
      'Yanıtsız Soru Taraması',
      'İki saati geçen soruları bulur ve yanıt taslağı hazırlar.',
      'Her 30 dakika',
      'Bekleme < 2 saat',
    ],
  ],
  documents: [
    {
      title: `${project} Destek El Kitabı`,
      format: 'MD/JSON',
      agentId: 'satis-asistan',
      agentName: 'Deniz',
      versions: [
        ['v1.0', '13.09.2026', 'Yanıt dili ve kanallar.', 'Kısa yaz, adımı göster, sonucu sor.'],
        ['v1.1', '15.10.2026', 'İade ve şikâyet akışı.', 'İade isteği aynı gün finansa iletilir.'],
      ],
    },
  ],
  history: [['Bilgi bankası güncellendi', 'Altı yazı yeni sürüme göre düzenlendi.', '50 dk önce', '✅ Hazır']],
})
