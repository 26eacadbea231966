/**
 * Lists design images together with their captions and the decisions behind them, as constant data
 * without logic. A Screen joins an image path to the short texts around it (title, tag, badge,
 * specs) and to notes, which are a lead sentence followed by separate points. The array order is
 * the only order given, so a consumer that steps through the screens by index follows it. The
 * notes describe intended behaviour in prose; nothing here carries it out.
 */
export interface Screen {
  /**
   * Unique among the entries, and it must stay so to serve as a key.
   */
  id: string
  title: string
  tag: string
  /**
   * An emoji as text, not the name of an icon to look up.
   */
  badgeIcon: string
  /**
   * A path from the site's root, so it doesn't depend on the address of the page that shows it. It
   * can't be derived from `id`: 'hub-board' belongs to 'subscriptions-hub-board.svg'. Renaming an
   * image means changing this string too.
   */
  src: string
  /**
   * One string, with its parts already joined by ' • '; the entries hold three parts each.
   */
  specs: string
  /**
   * `points` has three or four items depending on the screen, so a layout must allow for both.
   */
  notes: { lead: string; points: string[] }
}

/** The design images, each with what was decided about it. */
export const screensData: Screen[] = [
  {
    id: 'ui-render',
    title: 'Çoklu Abonelik ve Çekirdek Yönetim Paneli',
    tag: '3D/FIGMA RENDER',
    badgeIcon: '🎨',
    src: '/designs/tovin_multi_subscription_gateway_ui.svg',
    specs: 'Koyu tema • Canlı kota • Tek ekranda üç çekirdek',
    notes: {
      lead: 'Bütün abonelikler ve çekirdekler tek bakışta okunur.',
      points: [
        'Aktif hesap en büyük kartta durur, kalan süre onun yanında yazar.',
        'Yedek hesaplar ve Abacus CLI aynı ölçüde, yan yana görünür.',
        'Son beş saatin kullanımı %85 eşiğiyle birlikte çizilir.',
        'Hesap değişiklikleri saatleriyle olay listesine düşer.',
      ],
    },
  },
  {
    id: 'hub-board',
    title: 'Bağlantılar Penceresinde Abonelik Kartları',
    tag: 'ANA BAĞLANTI MODALI',
    badgeIcon: '🔗',
    src: '/designs/subscriptions-hub-board.svg',
    specs: '5 saatlik kota çubuğu • Tek dokunuşla geçiş • CLI kartı',
    notes: {
      lead: 'Hesap değiştirmek için ayarlara inmek gerekmez.',
      points: [
        'Aktif Google hesabı kota çubuğuyla en üstte durur.',
        'Bekleyen hesabın kartında tek dokunuşluk geçiş düğmesi vardır.',
        'Abacus CLI çekirdeği kendi kartında, kendi kotasıyla görünür.',
      ],
    },
  },
  {
    id: 'google-wizard',
    title: 'Google Hesabı Ekleme Sihirbazı',
    tag: 'OAUTH SİHİRBAZI',
    badgeIcon: '✨',
    src: '/designs/google-oauth-wizard.svg',
    specs: 'Uygulama içi • Yetki kodu • Üç adım',
    notes: {
      lead: 'Yeni hesap, uygulamadan çıkmadan bir yetki koduyla eklenir.',
      points: [
        'Google izin sayfası ayrı pencerede açılır.',
        'Verilen kod sihirbaza yapıştırılır ve on dakika geçerlidir.',
        'Parola hiçbir adımda sorulmaz ve saklanmaz.',
      ],
    },
  },
  {
    id: 'abacus-login',
    title: 'Abacus CLI Cihaz Doğrulaması',
    tag: 'ABACUS CLI GİRİŞİ',
    badgeIcon: '🔮',
    src: '/designs/abacus-cli-login-modal.svg',
    specs: 'Cihaz kodu • Tek seferlik onay • Şifreli oturum',
    notes: {
      lead: 'Sunucudaki çekirdek, kısa bir cihaz koduyla oturum açar.',
      points: [
        'Kod ekranda büyük yazılır ve tek dokunuşla kopyalanır.',
        'Onay gelince pencere kendiliğinden ilerler.',
        'Oturum sunucuda şifreli saklanır.',
      ],
    },
  },
  {
    id: 'quota-alerts',
    title: 'Üst Çubukta Kota Rozeti ve Bildirimler',
    tag: 'HEADER & BİLDİRİMLER',
    badgeIcon: '⚡',
    src: '/designs/quota-header-and-alerts.svg',
    specs: 'Kota rozeti • Hızlı menü • Sohbet içi geçiş izi',
    notes: {
      lead: 'Kota, kullanıcı sormadan ve işini bölmeden görünür kalır.',
      points: [
        'Rozet eşiğe yaklaşınca renk değiştirir.',
        'Rozete dokununca hesaplar arası hızlı menü açılır.',
        'Otomatik geçiş kısa bir bildirimle haber verilir.',
        'Sohbette geçişin yapıldığı yer ince bir çizgiyle işaretlenir.',
      ],
    },
  },
  {
    id: 'switch-directive',
    title: 'Çalışan Görev Varken Geçiş Kararı',
    tag: 'GEÇİŞ DİREKTİFİ',
    badgeIcon: '🛑',
    src: '/designs/switch-directive-modal.svg',
    specs: 'Üç seçenek • Kontrol noktası • Hatırlanan karar',
    notes: {
      lead: 'Hesap değişimi çalışan bir göreve rastlarsa son söz kullanıcınındır.',
      points: [
        'Kaydet ve yeni hesapta sürdür: önerilen yol.',
        'Bitmesini bekle, sonra geç: kota yetiyorsa.',
        'Durdur ve hemen geç: acil durumlar için.',
        'Seçim istenirse hatırlanır ve bir daha sorulmaz.',
      ],
    },
  },
]
