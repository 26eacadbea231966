/*
 * Provides the figures and texts the board shows for each of four ventures and for the group as a
 * whole. A small table of monthly amounts is the numeric source; snapshot turns one row of it,
 * with a venture's written texts, into formatted strings for month and year. The group's row is
 * summed from the others as the module loads, so the table and its helper must stand above
 * projectDataMap. Two helpers at the end mark versions and ratios, leaving wordings alone.
 */
import { ventureAddresses } from '@/config/ventureAddresses'

/**
 * The last entry is no venture but the group. Literal types from `as const` are what VentureId is
 * built on.
 */
export const projects = [
  { id: 'pendro', name: 'Pendro', emoji: '🥐', badge: 'HoReCa B2B' },
  { id: 'kuloterin', name: 'KuloTerin', emoji: '🧳', badge: 'Pazar Yeri' },
  { id: 'tirun', name: 'Tovin.Tirun', emoji: '🛡️', badge: 'Taktik C4ISR' },
  { id: 'yorun', name: 'Tovin Yorun', emoji: '📚', badge: 'Eğitim & AI' },
  { id: 'all', name: 'Tüm Şirketler (Konsolide)', emoji: '🌐', badge: 'Makro' },
] as const

/**
 * Adding a project widens this type, and the compiler then demands an entry in projectDataMap and
 * a row in the money table.
 */
export type VentureId = (typeof projects)[number]['id']

/** Whole euros a month, from which everything else about money follows. */
interface Money {
  revenue: number
  profit: number
  adSpend: number
  adRevenue: number
  leads: number
}

/**
 * The written part of a venture, which snapshot passes on without calculating or checking it.
 */
interface Told {
  title: string
  domain: string
  emoji: string
  accentBorder: string
  scopeSummary: string
  deploy: {
    /**
     * May be wording instead of a number, as for the group with '4 canlı servis'; versionText
     * tells the two apart.
     */
    prodVersion: string
    prodUrl: string
    uptime: string
    serverLoad: string
    stageVersion: string
    stageUrl: string
    lastDeployStage: string
  }
  /**
   * Typed by hand, yet it has to agree with the money table: advertising revenue over spending,
   * 17,280 / 3,200 = 5.40 for pendro and 25,855 / 5,250 = 4.92 for the group. With no spending
   * there is no ratio, so tirun has words here.
   */
  roas: string
  cac: string
  ltvShort: string
  /**
   * Also kept in step by hand: spending over leads, 3,200 / 148 = 21.6 for pendro and 5,250 / 445
   * = 11.8 for the group.
   */
  cpl: string
  conversionRate: string
  cashRunway: string
  gatewayShort: string
}

/**
 * Turkish grouping puts a dot between thousands, so 84600 becomes '€84.600'.
 */
const euros = (amount: number) => `€${amount.toLocaleString('tr-TR')}`

/** What the board shows of a venture, as texts. */
function snapshot({ title, domain, emoji, accentBorder, scopeSummary, deploy, ...told }: Told, money: Money) {
  // Costs are never entered, only derived: pendro has 84,600 - 19,458 = 65,142 a month. Yearly
  // amounts are twelve times the monthly ones, and the margin is profit over revenue, 23.0 percent
  // here, so revenue must not be zero.
  const opex = money.revenue - money.profit
  return {
    title,
    domain,
    emoji,
    accentBorder,
    scopeSummary,
    deploy,
    marketing: {
      roas: told.roas,
      adSpend: euros(money.adSpend),
      revenueAttributed: euros(money.adRevenue),
      cac: told.cac,
      ltvShort: told.ltvShort,
      cpl: told.cpl,
      conversionRate: told.conversionRate,
      leadsCount: money.leads,
    },
    finance: {
      monthlyRevenue: euros(money.revenue),
      yearlyRevenue: euros(money.revenue * 12),
      monthlyNetProfit: euros(money.profit),
      yearlyNetProfit: euros(money.profit * 12),
      monthlyOpex: euros(opex),
      yearlyOpex: euros(opex * 12),
      netMargin: ((money.profit / money.revenue) * 100).toFixed(1),
      cashRunway: told.cashRunway,
      gatewayShort: told.gatewayShort,
    },
  }
}

/**
 * Follows whatever snapshot returns, so a field added there reaches the cards without a second
 * declaration.
 */
export type VentureSnapshot = ReturnType<typeof snapshot>

/**
 * The group is kept out by type because sum runs over every row: a row of its own would double the
 * totals.
 */
const money: Record<Exclude<VentureId, 'all'>, Money> = {
  pendro: { revenue: 84_600, profit: 19_458, adSpend: 3_200, adRevenue: 17_280, leads: 148 },
  kuloterin: { revenue: 31_200, profit: 9_048, adSpend: 1_450, adRevenue: 6_235, leads: 212 },
  tirun: { revenue: 46_000, profit: 14_260, adSpend: 0, adRevenue: 0, leads: 9 },
  yorun: { revenue: 12_400, profit: 2_604, adSpend: 600, adRevenue: 2_340, leads: 76 },
}
/**
 * Adds one column over the ventures: leads give 148 + 212 + 9 + 76 = 445.
 */
const sum = (field: keyof Money) => Object.values(money).reduce((total, one) => total + one[field], 0)

/**
 * The group goes through the same snapshot as the rest, so its margin comes from the summed
 * amounts, 45,370 / 174,200 = 26.0 percent, and is not an average of the four margins.
 */
export const projectDataMap: Record<VentureId, VentureSnapshot> = {
  pendro: snapshot(
    {
      title: 'Pendro — Artisan Filo ve Börek',
      domain: 'pendro.example • Atina',
      emoji: '🥐',
      accentBorder: '#f5b450',
      scopeSummary: 'Atina ve çevresindeki otel, kafe ve fırınlara el açması yufka ve börek üretip dağıtır.',
      deploy: {
        prodVersion: '2.8.1',
        prodUrl: ventureAddresses.pendro.production,
        uptime: '%99.98',
        serverLoad: '0.42 (Düşük)',
        stageVersion: '2.9.0',
        stageUrl: ventureAddresses.pendro.staging,
        lastDeployStage: '35 dk önce',
      },
      roas: '5.40',
      cac: '€38',
      ltvShort: '€1.463',
      cpl: '€21,6',
      conversionRate: '4.8',
      cashRunway: '9 ay',
      gatewayShort: 'Viva / SEPA',
    },
    money.pendro,
  ),
  kuloterin: snapshot(
    {
      title: 'KuloTerin — Avrupa Esnaf Pazarı',
      domain: 'kuloterin.example • Berlin',
      emoji: '🧳',
      accentBorder: '#5cc1f5',
      scopeSummary: "Avrupa'daki Türk esnafı gezginler ve yerel müşterilerle tek rehberde buluşturur.",
      deploy: {
        prodVersion: '1.6.4',
        prodUrl: ventureAddresses.kuloterin.production,
        uptime: '%99.95',
        serverLoad: '0.31 (Düşük)',
        stageVersion: '1.7.0',
        stageUrl: ventureAddresses.kuloterin.staging,
        lastDeployStage: '2 saat önce',
      },
      roas: '4.30',
      cac: '€17',
      ltvShort: '€655',
      cpl: '€6,8',
      conversionRate: '6.2',
      cashRunway: '7 ay',
      gatewayShort: 'Stripe / SEPA',
    },
    money.kuloterin,
  ),
  tirun: snapshot(
    {
      title: 'Tovin.Tirun — Komuta ve Karar Desteği',
      domain: 'tirun.example • Kapalı ağ',
      emoji: '🛡️',
      accentBorder: '#45d19a',
      scopeSummary: 'Saha verisini tek haritada birleştirir ve karar vericiye dakikalar kazandırır.',
      deploy: {
        prodVersion: '0.9.7',
        prodUrl: ventureAddresses.tirun.production,
        uptime: '%99.99',
        serverLoad: '0.55 (Normal)',
        stageVersion: '1.0.0',
        stageUrl: ventureAddresses.tirun.staging,
        lastDeployStage: 'Dün',
      },
      roas: 'Davetli Satış',
      cac: '€1.900',
      ltvShort: '€73.000',
      cpl: 'Reklamsız',
      conversionRate: '22.0',
      cashRunway: '14 ay',
      gatewayShort: 'Havale',
    },
    money.tirun,
  ),
  yorun: snapshot(
    {
      title: 'Tovin Yorun — İki Dilli Öğrenme',
      domain: 'yorun.example • TR / EL',
      emoji: '📚',
      accentBorder: '#b392f5',
      scopeSummary: 'İlkokul çocuklarına okul derslerini iki dilde, oyunla ve sabırla pekiştirir.',
      deploy: {
        prodVersion: '3.1.2',
        prodUrl: ventureAddresses.yorun.production,
        uptime: '%99.97',
        serverLoad: '0.18 (Düşük)',
        stageVersion: '3.2.0',
        stageUrl: ventureAddresses.yorun.staging,
        lastDeployStage: '4 saat önce',
      },
      roas: '3.90',
      cac: '€11',
      ltvShort: '€424',
      cpl: '€7,9',
      conversionRate: '5.4',
      cashRunway: '6 ay',
      gatewayShort: 'Stripe',
    },
    money.yorun,
  ),
  all: snapshot(
    {
      title: 'Tovin Grubu — Tüm Şirketler',
      domain: 'Konsolide • Grup düzeyi',
      emoji: '🌐',
      accentBorder: '#8b9bff',
      scopeSummary: 'Dört girişimin dağıtım, güvenlik, reklam ve finans görünümü tek tabloda.',
      deploy: {
        prodVersion: '4 canlı servis',
        prodUrl: 'Tüm canlı servisler',
        uptime: '%99.97',
        serverLoad: '0.37 (Düşük)',
        stageVersion: '4 staging ortamı',
        stageUrl: 'Yerel ve bulut staging ortamları',
        lastDeployStage: 'Sürekli entegrasyon',
      },
      roas: '4.92',
      cac: '€58',
      ltvShort: '€2.233',
      cpl: '€11,8',
      conversionRate: '6.1',
      cashRunway: '9 ay',
      gatewayShort: 'Stripe / Viva / SEPA',
    },
    {
      revenue: sum('revenue'),
      profit: sum('profit'),
      adSpend: sum('adSpend'),
      adRevenue: sum('adRevenue'),
      leads: sum('leads'),
    },
  ),
}

/**
 * Accepts groups of digits joined by single dots and nothing else: '2.8.1' and '5.40' pass, while
 * '5,4' and '4 canlı servis' do not.
 */
const isNumber = (text: string) => /^\d+(\.\d+)*$/.test(text)

/** "v2.8.1", but a word stays a word. */
export const versionText = (version: string) => (isNumber(version) ? `v${version}` : version)
/**
 * '5.40' becomes '5.40x', and words come back unchanged.
 */
export const ratioText = (ratio: string) => (isNumber(ratio) ? `${ratio}x` : ratio)
