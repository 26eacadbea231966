import { dayOf } from '../../calendar.ts'
import type { Company } from '../../company.ts'
import { deliveries } from './deliveries.ts'
import { pastWork } from './pastWork.ts'

/** Eight weeks of work and what came of them. */
export function plantReports({ reports }: Pick<Company, 'reports'>) {
  const now = Date.now() / 1000
  reports.remember(pastWork(now))
  deliveries.forEach(([week, tier, project_id, title, reuse, hours, euros, evidence, live_status = 'live'], index) => {
    const entry = { tier, project_id, title, evidence, live_status, est_market_eur: euros }
    const day = dayOf(now) - 7 * (8 - week) - ((3 * index) % 7)
    reports.enter({ ...entry, reuse_multiplier: reuse, monthly_hours_saved: hours }, day)
  })
}
