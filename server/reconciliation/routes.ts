import { Type } from 'typebox'
import { type Api, Id, Nullable, Optional } from '../api.ts'
import type { Company } from '../company.ts'
import { forAdministrators, forEverybody } from '../users/forWhom.ts'

const Period = Type.String({ pattern: '^20\\d\\d-(0[1-9]|1[0-2])$' })
const Words = Type.String({ maxLength: 4000 })
const Address = Type.String({ maxLength: 320, pattern: '^[^\\r\\n]*$' })

const itemChange = { action: Type.Literal('update_item'), customer_id: Id }
const Action = Type.Union([
  Type.Object({ action: Type.Literal('approve') }),
  Type.Object({ action: Type.Union([Type.Literal('annotate'), Type.Literal('hold')]), annotation: Words }),
  Type.Object({ ...itemChange, included: Type.Boolean() }),
  Type.Object({ ...itemChange, customer_email: Address }),
  Type.Object({ ...itemChange, customer_note: Words }),
])
const Chosen = Type.Object({ period: Optional(Period) })
const Named = Type.Object({ period: Period })
const Seen = Type.Object({
  /** How many stops of the month were known where the decision was made. */
  stops: Optional(Type.String()),
  /** Its page was left before it could look which month is due. */
  left: Optional(Type.String()),
})
const Sending = Type.Object({ dry_run: Optional(Type.Boolean()) })
const Preparation = Type.Object({ period: Nullable(Period), notify_telegram: Optional(Type.Boolean()) })

export function reconciliationRoutes(app: Api, { reconciliation }: Company) {
  const address = '/api/pendro/reconciliations'

  app.get(address, { config: forEverybody, schema: { querystring: Chosen } }, ({ query }) =>
    reconciliation.dashboard(query.period),
  )

  const decision = { params: Named, querystring: Seen }
  app.post(
    `${address}/:period/action`,
    { config: forAdministrators, schema: { ...decision, body: Action } },
    ({ params, query, body }) => {
      reconciliation.act(params.period, body, query.stops, query.left === 'true')
      return { ok: true }
    },
  )
  app.post(
    `${address}/:period/send`,
    { config: forAdministrators, schema: { ...decision, body: Sending } },
    ({ params, query, body }) =>
      body.dry_run ? { sent_now: 0, errors: [] } : reconciliation.send(params.period, query.stops),
  )
  app.post(`${address}/prepare`, { config: forAdministrators, schema: { body: Preparation } }, ({ body }) => {
    reconciliation.prepare(body.period ?? undefined, body.notify_telegram)
    return { ok: true }
  })
}
