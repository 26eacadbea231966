/**
 * Supplies the texts of explanatory cards about account switches, quotas and a second core, as
 * constant data without logic. Each card joins a heading (title, icon, tag) to a lead, a text and
 * a list of boxes, and its `order` tells whether the sequence of the boxes carries meaning.
 * Figures in the texts, such as 85 % or 45 minutes, are prose: no code here computes or enforces
 * them.
 */
export interface ArchitectureCard {
  /**
   * The number is part of the string ('1. ' to '5. '), so moving a card in the array means
   * renumbering the titles by hand.
   */
  title: string
  icon: string
  tag: string
  lead: string
  /**
   * Stands between the lead and the boxes; in four of the five cards it ends in a colon that the
   * boxes complete.
   */
  text: string
  /**
   * The length varies from two to four, so a layout can't count on a fixed number. For a card with
   * 'steps' the array order is the order of the procedure.
   */
  boxes: { title: string; text: string }[]
  /** How the boxes stand: side by side, or under each other in their order. */
  order: 'grid' | 'steps'
}

/** How the core deals with several subscriptions. */
export const archCardsData: ArchitectureCard[] = [
  {
    title: '1. Google Hesapları Neden Sürekli Değişmez?',
    icon: '🛡️',
    tag: 'ZIZ OTURUM GÜVENLİĞİ',
    lead: 'Sık hesap değişimi oturumu riske atar.',
    text: 'Bu yüzden geçiş yalnızca üç denetimli durumda yapılır:',
    boxes: [
      { title: 'Kullanıcı isteği', text: 'Geçiş düğmesine dokunulduğunda.' },
      { title: 'Erken geçiş', text: 'Kota %85’e ulaştığında, görev kesilmeden.' },
      { title: 'Kurtarma geçişi', text: 'Sağlayıcı 429 (çok fazla istek) yanıtı verdiğinde.' },
    ],
    order: 'grid',
  },
  {
    title: '2. Abacus CLI Çekirdeği',
    icon: '🔮',
    tag: 'ABACUS CLI ENTEGRASYONU',
    lead: 'İkinci çekirdek sunucuda, Google çekirdeğinin yanında çalışır.',
    text: 'Komut satırı aracı sunucuya kuruludur; görevler uygun çekirdeğe yönlendirilir.',
    boxes: [
      { title: 'Google ZIZ', text: 'Uzun bağlam, sohbet ve belge işleri.' },
      { title: 'Abacus CLI', text: 'Paralel kod görevleri ve toplu işler.' },
    ],
    order: 'grid',
  },
  {
    title: '3. Beş Saatlik Kota Motoru',
    icon: '📊',
    tag: 'KOTA MOTORU',
    lead: 'Kota, kayan beş saatlik pencereyle hesaplanır.',
    text: 'Her bant kendi davranışını getirir:',
    boxes: [
      { title: '%0–70', text: 'Rahat kullanım, uyarı yok.' },
      { title: '%71–84', text: 'Rozet sararır, yedek hesap hazırlanır.' },
      { title: '%85 ve üzeri', text: 'Görev kaydedilir ve yedek hesaba geçilir.' },
      { title: '429', text: 'Hesap 45 dakika dinlendirilir.' },
    ],
    order: 'grid',
  },
  {
    title: '4. Durdur, Kaydet, Sürdür',
    icon: '🔄',
    tag: 'AUTO-RESUME & HANDOFF',
    lead: 'Görev hesap değiştirir, iş kaybolmaz.',
    text: 'Aktarım üç adımda tamamlanır:',
    boxes: [
      { title: 'Durdur', text: 'Çalışan adım güvenli bir noktada bekletilir.' },
      { title: 'Kaydet', text: 'Bağlam ve ara sonuçlar kontrol noktasına yazılır.' },
      { title: 'Sürdür', text: 'Yeni hesap görevi aynı yerden devralır.' },
    ],
    order: 'steps',
  },
  {
    title: '5. Geliştirme Aşamaları',
    icon: '🛠️',
    tag: 'GELİŞTİRME PLANI',
    lead: 'Özellik üç aşamada yayına alınır.',
    text: 'Her aşama tek başına kullanılabilir:',
    boxes: [
      { title: 'Hesaplar ve kartlar', text: 'Çoklu Google hesabı, kota çubuğu ve elle geçiş.' },
      { title: 'Otomatik geçiş', text: 'Eşikler, kontrol noktası ve kaldığı yerden sürdürme.' },
      { title: 'İkinci çekirdek', text: 'Abacus CLI girişi ve görev yönlendirme.' },
    ],
    order: 'steps',
  },
]
