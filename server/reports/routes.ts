import { Type } from 'typebox'
import type { LiveStatus, Tier } from '../../src/wire/efficiency.ts'
import { type Api, Id, oneOf, Optional } from '../api.ts'
import type { Company } from '../company.ts'
import { forAdministrators, forEverybody } from '../users/forWhom.ts'

const Status = oneOf<LiveStatus>('live', 'staging', 'draft')
const Entry = Type.Object({
  title: Type.String({ pattern: '\\S', maxLength: 300 }),
  project_id: Id,
  tier: oneOf<Tier>('T1', 'T2', 'T3', 'T4'),
  reuse_multiplier: Type.Number({ minimum: 1, maximum: 3 }),
  live_status: Status,
  monthly_hours_saved: Type.Number({ minimum: 0, maximum: 1e6 }),
  est_market_eur: Type.Integer({ minimum: 0, maximum: 1e9 }),
  evidence: Type.String({ maxLength: 1000 }),
})
const Change = Type.Object({ live_status: Status })
const Named = Type.Object({ id: Id })
const Sending = Type.Object({ include_archive: Optional(Type.Boolean()) })

export function reportRoutes(app: Api, { reports }: Company) {
  // It is counted each time, so that `refresh` has nothing to add.
  app.get('/api/telemetry/efficiency', { config: forEverybody }, () => reports.report())

  app.post('/api/telemetry/value-ledger', { config: forAdministrators, schema: { body: Entry } }, ({ body }) => {
    reports.enter(body)
    return { ok: true }
  })
  app.patch(
    '/api/telemetry/value-ledger/:id',
    { config: forAdministrators, schema: { params: Named, body: Change } },
    ({ params, body }) => {
      reports.changeStatus(params.id, body.live_status)
      return { ok: true }
    },
  )
  app.post('/api/telemetry/weekly-report/send', { config: forAdministrators, schema: { body: Sending } }, () => {
    reports.sendWeekly()
    return { ok: true }
  })
}
