import { randomInt } from 'node:crypto'
import { Type } from 'typebox'
import type { AbacusReply, DeepSeekCliStatus } from '../../../src/wire/connections/agentLogins.ts'
import { type Api, Refusal } from '../../api.ts'
import type { Company } from '../../company.ts'
import { storedState } from '../storedState.ts'
import { checkSecret, maskSecret } from '../secrets.ts'
import { signInPage } from './signInPage.ts'
import { forConnections, forEverybody } from '../../users/forWhom.ts'

const Start = Type.Object({ email: Type.String({ maxLength: 200 }) })
const Code = Type.Object({ user_code: Type.String({ maxLength: 40 }) })
const Key = Type.Object({ api_key: Type.String({ pattern: '\\S', maxLength: 500 }) })

interface AbacusLink {
  config: NonNullable<AbacusReply['config']>
  /** A login that waits to be approved on the provider's page. */
  login?: { user_code: string; email: string }
}

const cli = { cli_path: '/usr/local/bin/abacusai', version: 'v2.10.16' }
const letters = 'BCDFGHJKLMNPQRSTVWXZ'
const newCode = () => [...'1234'].map(() => letters[randomInt(letters.length)]).join('') + `-${randomInt(1000, 10_000)}`

/** The two further agents on the server's command line: one signs in with a code, one works with a key. */
export function agentLoginRoutes(app: Api, company: Company) {
  const abacus = storedState(company, 'abacus', (): AbacusLink => ({ config: { ...cli, is_connected: false } }))

  const connect = (email: string, auth_method: string) =>
    abacus.change({
      login: undefined,
      config: {
        ...cli,
        is_connected: true,
        is_configured: true,
        plan_name: 'ChatLLM Teams',
        auth_name: 'Orvel',
        auth_email: email || 'orvel@tovin.example',
        auth_org: 'Tovin',
        auth_method,
        credits_used: 1840,
        conversation_count: 27,
        last_turn_credits: 12,
      },
    })

  app.get('/api/accounts/abacus', { config: forEverybody }, () => {
    const { config } = abacus.get()
    return { logged_in: config.is_connected, is_configured: config.is_configured, config }
  })

  app.post(
    '/api/accounts/abacus/login/start',
    { config: forConnections, schema: { body: Start } },
    ({ body, protocol, host }) => {
      const { email } = body
      if (email && !email.includes('@')) throw new Refusal(400, 'E-posta adresi geçersiz.')
      const user_code = newCode()
      abacus.change({ login: { user_code, email } })
      const verification_url = `${protocol}://${host}${signInPage}?service=Abacus+AI&code=${user_code}`
      return { verification_url, user_code, auth_info: { user_code, email: email || 'orvel@tovin.example' } }
    },
  )

  /** The provider's page says that its user has agreed. */
  app.post('/api/accounts/abacus/login/approve', { config: forConnections, schema: { body: Code } }, ({ body }) => {
    const { login } = abacus.get()
    if (login?.user_code !== body.user_code) throw new Refusal(404, 'Bu kodun süresi dolmuş. Yeni bir giriş başlatın.')
    connect(login.email, 'CLI Oturumu')
    return { ok: true }
  })

  app.post('/api/accounts/abacus/login/poll', { config: forConnections, schema: { body: Code } }, () => ({
    connected: Boolean(abacus.get().config.is_connected && !abacus.get().login),
  }))

  app.post('/api/accounts/abacus/apikey', { config: forConnections, schema: { body: Key } }, ({ body }) => {
    checkSecret(body.api_key, 'Abacus bu anahtarı kabul etmedi: geçersiz veya süresi dolmuş.')
    connect('', 'environment variable')
    return { status: 'ok', connected: true }
  })

  app.post('/api/accounts/abacus/logout', { config: forConnections }, () => {
    abacus.forget()
    return { ok: true }
  })

  const noKey = { configured: false, is_connected: false, has_api_key: false, api_key_masked: 'Ayarlanmadı' }
  const deepSeek = storedState(company, 'deepseek', (): DeepSeekCliStatus => ({
    ...noKey,
    is_installed: true,
    version: '0.2.2-rc.1',
    cli_path: '/usr/local/bin/dsh',
  }))

  app.get('/api/accounts/deepseek', { config: forEverybody }, () => ({ config: deepSeek.get() }))

  app.post('/api/accounts/deepseek/key', { config: forConnections, schema: { body: Key } }, ({ body }) => {
    const key = checkSecret(body.api_key, 'DeepSeek bu anahtarı kabul etmedi: geçersiz veya süresi dolmuş.')
    const linked = { configured: true, is_connected: true, has_api_key: true, api_key_masked: maskSecret(key) }
    return { status: 'ok', config: deepSeek.change(linked) }
  })
}
