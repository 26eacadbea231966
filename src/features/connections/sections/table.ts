import { registrars } from '@/config/connections'
import type { Load } from '@/ui/onDemand'

/** One outside service on the connections tab. */
export interface ServiceSection {
  /** Under which it opens and folds. */
  key: string
  icon: string
  title: string
  /** What it is good for, in one line. */
  subtitle: string
  /** Its component gets this record as `section` and draws a `SectionFrame` with it. */
  load: Load
}

/** The sections of the connections tab, from top to bottom. */
export const serviceSections: ServiceSection[] = [
  {
    key: 'server',
    icon: '🌐',
    title: 'Tovin Gateway & Canlı WebSocket',
    subtitle: 'Çift Yönlü Streaming Soketi & Çekirdek ZIZ Oturumu',
    load: () => import('./ServerSection.vue'),
  },
  {
    key: 'cloudflare',
    icon: '☁️',
    title: 'Cloudflare Edge & DNS Yönetimi',
    subtitle: 'Zone Senkronizasyonu • MX/SPF/DKIM/DMARC Otomasyonu',
    load: () => import('../cloudflare/CloudflareSection.vue'),
  },
  {
    key: 'spaceship',
    icon: '🚀',
    title: 'Spaceship Registrar (Namecheap Inc.)',
    subtitle: 'Domain Portföyü • Otomatik NS Değiştirici',
    load: () => import('../spaceship/SpaceshipSection.vue'),
  },
  {
    key: 'meta',
    icon: '🌐',
    title: 'Meta Business & Social Suite',
    subtitle: 'Sosyal Medya Yayın • Reklam Yönetimi • Müşteri İletişimi',
    load: () => import('../meta/MetaSection.vue'),
  },
  {
    key: 'dnhost',
    icon: '🇬🇷',
    title: 'DNHOST (.GR EETT Resmi Kayıtçı)',
    subtitle: `${registrars.greekDomain} • Yunanistan Domain Tescili • Cloudflare Entegrasyonu`,
    load: () => import('../dnhost/DnhostSection.vue'),
  },
  {
    key: 'zoho',
    icon: '📮',
    title: 'Zoho Mail Enterprise & Otonom E-Posta',
    subtitle: 'Dulmo Investments • Multi-Domain • Catch-All • DNS Otomasyonu',
    load: () => import('../zoho/ZohoSection.vue'),
  },
  {
    key: 'zevadev',
    icon: '🏛️',
    title: 'Zevadev Cloud ERP & myDATA e-Fatura',
    subtitle: 'Artisan Filo • AADE myDATA e-İrsaliye • Gece Mutabakatı',
    load: () => import('../zevadev/ZevadevSection.vue'),
  },
  {
    key: 'supabase',
    icon: '⚡',
    title: 'Supabase Cloud PostgreSQL',
    subtitle: 'Tovin PostgreSQL Veritabanı • Management API v1 • Otomatik Uyanık Tutma',
    load: () => import('../supabase/SupabaseSection.vue'),
  },
  {
    key: 'netgsm',
    icon: '📞',
    title: 'Netgsm 0850 Santral, Sesli Ajan & Tarayıcı Pilotu',
    subtitle: 'Etkileşimli Tarayıcı & İstem Girdisi • Canlı Türkçe Sesli Ajan • Çoklu Proje Kas Hafızası',
    load: () => import('../netgsm/NetgsmSection.vue'),
  },
  {
    key: 'viber',
    icon: '🟣',
    title: 'Viber Desktop Native & B2B HoReCa Köprüsü',
    subtitle: 'Zero-Relay Sunucu Masaüstü Köprüsü • Şahsi Numara & HoReCa Sipariş Hattı',
    load: () => import('../viber/ViberSection.vue'),
  },
  {
    key: 'telegram',
    icon: '✈️',
    title: 'Telegram MTProto & Sesli Çağrı Köprüsü',
    subtitle: 'Gelen Birebir Telegram Çağrısı Yakalama • Canlı Çeviri & CRM Akış Kaydı',
    load: () => import('../telegram/TelegramSection.vue'),
  },
  {
    key: 'github',
    icon: '🐙',
    title: 'GitHub Hesabı & Git Erişimi',
    subtitle: 'Kaynak Kod Senkronizasyonu • Repolar • Versiyon Kontrolü',
    load: () => import('../github/GithubSection.vue'),
  },
  {
    key: 'abacus',
    icon: '🤖',
    title: 'Abacus AI CLI Core',
    subtitle: 'Subagent Paralel Görevleri • Claude 3.5 / GPT-4o Çekirdeği',
    load: () => import('../abacus/AbacusSection.vue'),
  },
  {
    key: 'deepseek',
    icon: '💎',
    title: 'Google Antigravity (ZIZ) Abonelikleri',
    subtitle: '5-Saatlik, Günlük (24s) ve Haftalık Kayan Kota Takibi • Hesap Değiştirici',
    load: () => import('../googleAccounts/GoogleAccountsSection.vue'),
  },
]
