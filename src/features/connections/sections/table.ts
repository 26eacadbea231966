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
  // cloudflare
  // spaceship
  // meta
  // dnhost
  // zoho
  // zevadev
  {
    key: 'supabase',
    icon: '⚡',
    title: 'Supabase Cloud PostgreSQL',
    subtitle: 'Tovin PostgreSQL Veritabanı • Management API v1 • Otomatik Uyanık Tutma',
    load: () => import('../supabase/SupabaseSection.vue'),
  },
  // netgsm
  // viber
  // telegram
  // github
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
