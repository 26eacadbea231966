import { randomBytes } from 'node:crypto'
import { Type } from 'typebox'
import { type Api, Id, Nullable, Optional } from '../../api.ts'
import type { Company } from '../../company.ts'
import { checkSecret } from '../secrets.ts'
import { signInPage } from './signInPage.ts'
import { forConnections, forEverybody } from '../../users/forWhom.ts'

const Switch = Type.Object({
  account_id: Id,
  directive: Type.Union([Type.Literal('graceful'), Type.Literal('resume'), Type.Literal('stop')]),
})
const GoOn = Type.Object({ account_id: Id, conversation_id: Id, task_db_id: Optional(Nullable(Id)) })
const Add = Type.Object({
  label: Nullable(Type.String({ maxLength: 200 })),
  code: Optional(Type.String({ maxLength: 4000 })),
  token_json: Optional(Type.Object({ email: Optional(Type.String({ maxLength: 200 })) })),
})
const refusal = 'Google bu kodu kabul etmedi: geçersiz veya süresi dolmuş.'

/** The accounts under which the agents work: their quotas, and which of them is used. */
export function googleAccountRoutes(app: Api, { providerAccounts, turns }: Company) {
  app.get('/api/accounts/google', { config: forEverybody }, () => providerAccounts.list())
  app.get('/api/accounts/active-task', { config: forEverybody }, () => ({ has_active_task: turns.all().length > 0 }))

  app.post('/api/accounts/google/switch', { config: forConnections, schema: { body: Switch } }, ({ body }) => ({
    message: providerAccounts.switchTo(body.account_id, body.directive),
  }))
  app.post(
    '/api/accounts/google/confirm-quota-switch',
    { config: forConnections, schema: { body: GoOn } },
    ({ body }) => ({
      message: providerAccounts.goOnUnder(body.account_id, body.conversation_id),
    }),
  )

  app.get('/api/accounts/google/oauth-url', { config: forEverybody }, ({ protocol, host }) => ({
    auth_url: `${protocol}://${host}${signInPage}?service=Google&copy=4/0${randomBytes(12).toString('hex')}`,
  }))
  app.post(
    '/api/accounts/google/add',
    { config: forConnections, schema: { body: Add } },
    ({ body: { label, code, token_json } }) => {
      if (!token_json) checkSecret(code ?? '', refusal)
      return { message: providerAccounts.add({ label, email: token_json?.email }) }
    },
  )
}
