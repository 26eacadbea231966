/*
 * Holds the texts of the board's four subjects: the tabs of the detail window, the cards for one
 * venture and the tables of security checks and advertising channels. pillarCards takes a
 * venture's snapshot, whose amounts are already formatted, and only sets them into sentences. The
 * deployment, marketing and finance cards draw on that snapshot, while the security card, the
 * checks and the channels are fixed texts and read the same whichever venture is chosen.
 */
import { Cloud, Gem, Shield, Target } from '@lucide/vue'
import { ratioText, versionText, type VentureSnapshot } from './ventures'

/**
 * Ties a card to its tab: the same id stands in both. A new id needs an entry in modalTabs as
 * well, because modalMeta answers an unknown one with the first tab and reports nothing.
 */
export type Pillar = 'deploy' | 'security' | 'marketing' | 'finance'

/**
 * The first entry doubles as the fallback of modalMeta, so moving another to the front changes
 * that too.
 */
export const modalTabs = [
  { id: 'deploy', label: 'Dağıtım', icon: Cloud, title: 'Dağıtım Ortamları & Canlı Sunucular' },
  { id: 'security', label: 'Güvenlik', icon: Shield, title: 'Güvenlik & Performans Kütüğü' },
  { id: 'marketing', label: 'Reklam & CRO', icon: Target, title: 'Reklam, CRO & Müşteri Edinimi' },
  { id: 'finance', label: 'Finans', icon: Gem, title: 'Finansal Sağlık & Bilanço' },
] as const

/** The title and icon of a tab's window. */
export const modalMeta = (tab: Pillar) => modalTabs.find((one) => one.id === tab) ?? modalTabs[0]

interface Card {
  id: Pillar
  title: string
  line: string
  /**
   * Goes through ratioText on the marketing card, so '5.40' reads "ROAS: 5.40x" while a wording
   * such as 'Davetli Satış' gets no x.
   */
  badge: string
  /**
   * Values are finished texts with their currency or unit, so nothing can be calculated from them
   * here.
   */
  figures: { label: string; value: string; note: string }[]
  pills: string[]
  foot: [invitation: string, ground: string]
}

/** The four cards of the board for one venture. */
export const pillarCards = ({ deploy, marketing, finance }: VentureSnapshot): Card[] => [
  {
    id: 'deploy',
    title: 'Dağıtım Ortamları & Durum',
    line: 'Canlı (Prod), Staging & Mobil Dağıtım',
    badge: '3/3 Ortam Ayakta',
    figures: [
      { label: 'Canlı Uptime (SLO)', value: deploy.uptime, note: 'Sıfır Kesinti (Zero-Downtime)' },
      { label: 'Sunucu Yükü / Küme', value: deploy.serverLoad, note: 'Stateless KEDA / Auto-Scale' },
    ],
    pills: [`Prod: ${versionText(deploy.prodVersion)}`, `Staging: ${versionText(deploy.stageVersion)}`, 'APK: v1.1.64'],
    foot: ["Tıkla: Ortam adları, URL'ler ve sürümler açılsın", 'Clean Arch • CI/CD'],
  },
  {
    id: 'security',
    title: 'Güvenlik & Performans',
    line: '10-Kalkan Denetimi, Zafiyet & Hız',
    badge: 'Skor: 99/100',
    figures: [
      { label: 'CVE Zafiyet & Secret', value: '0 Bulgu', note: '%100 Temiz Kalkan' },
      { label: 'LCP Sayfa Hızı', value: '0.82 sn', note: '⚡ Kusursuz (<1.2s)' },
    ],
    pills: ['✓ Zero-Trust DDoS', '✓ Ghost Security OSV', '✓ Playwright: 42/42 Geçti'],
    foot: ['Tıkla: Periyodik kontrol kütüğü ve denetimler açılsın', 'OWASP Top 10 • ASVS'],
  },
  {
    id: 'marketing',
    title: 'Doğrulanmış Reklam & Geri Dönüş',
    line: 'ROAS, Dönüşüm (CRO), CAC/LTV & B2B Lead',
    badge: `ROAS: ${ratioText(marketing.roas)}`,
    figures: [
      {
        label: 'Doğrulanmış Reklam Cirosu',
        value: marketing.revenueAttributed,
        note: `Harcama: ${marketing.adSpend}`,
      },
      {
        label: 'Nitelikli B2B Müşteri Adayı',
        value: `${marketing.leadsCount} Lead`,
        note: `Lead Başı: ${marketing.cpl}`,
      },
    ],
    pills: [`CAC: ${marketing.cac}`, `LTV: ${marketing.ltvShort}`, `Dönüşüm: %${marketing.conversionRate}`],
    foot: ['Tıkla: Kanal dağılımı (Meta/Google/SDR) açılsın', 'Zoviru DOR • Meta Reels'],
  },
  {
    id: 'finance',
    title: 'Aylık & Yıllık Finans Özeti',
    line: 'MRR/ARR, Net Kâr & Nakit Pozisyonu',
    badge: 'Kârlı Operasyon',
    figures: [
      {
        label: 'Aylık Toplam Ciro (MRR)',
        value: finance.monthlyRevenue,
        note: `Yıllık Proj.: ${finance.yearlyRevenue}`,
      },
      { label: 'Net Kâr & Marj', value: finance.monthlyNetProfit, note: `Net Marj: %${finance.netMargin}` },
    ],
    pills: [
      `Opex: ${finance.monthlyOpex}`,
      `Nakit Güvencesi: ${finance.cashRunway}`,
      `Ağ Geçidi: ${finance.gatewayShort}`,
    ],
    foot: ['Tıkla: Gelir/gider tablosu ve birim ekonomi açılsın', 'Stripe / Viva Wallet / SEPA'],
  },
]

/**
 * Some results are also written into the security card above: '0 Bulgu' and '42/42 Geçti' stand in
 * both places and have to be changed together.
 */
export const securityChecks = [
  {
    name: 'Cloudflare Zero-Trust & DDoS',
    desc: 'Canlı DNS, web güvenlik duvarı ve bot kalkanı',
    freq: 'Sürekli (7/24)',
    status: 'Aktif',
  },
  {
    name: 'Ghost Security OSV Zafiyet Taraması',
    desc: 'Açık kaynak paket ve bağımlılık taraması',
    freq: 'Günlük (04:00)',
    status: '0 Bulgu',
  },
  {
    name: 'Gitleaks & SOPS Secret Kalkanı',
    desc: 'Her kayıttan önce parola ve anahtar sızıntısı denetimi',
    freq: 'Pre-Commit',
    status: 'Temiz',
  },
  {
    name: 'Playwright POM & Görsel Regresyon',
    desc: 'Piksel karşılaştırmalı 42 uçtan uca senaryo',
    freq: 'Her Dağıtımda',
    status: '42/42 Geçti',
  },
]

/**
 * Shares are percentages of the whole group's monthly advertising revenue, 25,855 euros by the
 * money table in ventures.ts: 48 percent of it is 12,410, 28 percent 7,239 and 16 percent 4,137.
 * Nothing computes them, so a change to that table has to be carried over by hand. The three come
 * to 92 percent, not to the whole.
 */
export const channels = [
  {
    name: 'Meta / Instagram Reels',
    share: 48,
    revenue: '€12.410',
    line: 'Kısa üretim videolarıyla gelen toptan sipariş talepleri',
  },
  {
    name: 'Google B2B Search Ads',
    share: 28,
    revenue: '€7.239',
    line: 'Tedarikçi arayan işletmelere gösterilen arama reklamları',
  },
  {
    name: 'Vezuda Autonomous SDR',
    share: 16,
    revenue: '€4.137',
    line: 'İlk teması kuran ve randevu açan otonom satış temsilcisi',
  },
]
