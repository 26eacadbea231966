import type { LiveStatus, NewLedgerEntry, Tier, ValueLedgerEntry } from '../../src/wire/efficiency.ts'
import { dayText } from '../calendar.ts'
import { inTenths, sum } from './figures.ts'

/** A delivery as it was entered. */
export interface Delivery extends NewLedgerEntry {
  id: string
  day: number
}

export const tiers: Record<Tier, { label: string; points: number }> = {
  T4: { label: 'Otonom İş Hattı', points: 50 },
  T3: { label: 'Protokol & Köprü', points: 20 },
  T2: { label: 'Modül / Araç', points: 8 },
  T1: { label: 'Mikro Özellik', points: 2 },
}

/** What is not live yet counts for a part only. */
const liveness: Record<LiveStatus, number> = { live: 1, staging: 0.4, draft: 0.15 }

export const monthlyHoursOfOne = 160

const weightOf = ({ reuse_multiplier, live_status }: Delivery) => reuse_multiplier * liveness[live_status]

export const pointsOf = (delivery: Delivery) => tiers[delivery.tier].points * weightOf(delivery)

export function entryOf(delivery: Delivery): ValueLedgerEntry {
  const { id, day, title, project_id, evidence, tier, reuse_multiplier, live_status } = delivery
  return {
    id,
    date: dayText(day),
    title,
    project_id,
    evidence: evidence || undefined,
    tier,
    tier_label: tiers[tier].label,
    reuse_multiplier,
    live_status,
    effective_hours_saved: inTenths(delivery.monthly_hours_saved * weightOf(delivery)),
    effective_market_eur: Math.round(delivery.est_market_eur * weightOf(delivery)),
    effective_points: inTenths(pointsOf(delivery)),
  }
}

/** Added up as they are listed: a sum that differs from its rows by a tenth looks like a mistake. */
export function worthOf(deliveries: Delivery[]) {
  const entries = deliveries.map(entryOf)
  const hours = sum(entries, ({ effective_hours_saved }) => effective_hours_saved)
  return {
    total_monthly_hours_saved: inTenths(hours),
    fte_equivalent: inTenths(hours / monthlyHoursOfOne),
    total_effective_points: inTenths(sum(entries, ({ effective_points }) => effective_points)),
    total_market_eur: sum(entries, ({ effective_market_eur }) => effective_market_eur),
  }
}
