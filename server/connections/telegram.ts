import { Type } from 'typebox'
import type { TelegramStatus, TelegramVault } from '../../src/wire/connections/telegram.ts'
import { type Api, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { storedState } from './storedState.ts'
import { checkSecret, maskSecret } from './secrets.ts'
import { forConnections, forEverybody } from '../users/forWhom.ts'

const Text = Type.String({ maxLength: 300 })
const Credentials = Type.Object({ phone: Text, api_id: Text, api_hash: Text, password: Text })
const Code = Type.Object({ code: Text })

interface Link {
  status: TelegramStatus
  vault: TelegramVault
  isCodeSent?: boolean
}

/** Any five digits are the right code, except this one. */
const wrongCode = '00000'

/** The messenger account through which incoming calls are heard. */
export function telegramRoutes(app: Api, company: Company) {
  const engine = { has_ntgcalls: true, ntgcalls_version: '3.0.7' }
  const state = storedState(company, 'telegram', (): Link => ({ status: engine, vault: {} }))
  const done = { ok: true }

  app.get('/api/comms/telegram/status', { config: forEverybody }, () => {
    const { status, vault } = state.get()
    return { status, vault }
  })

  app.post('/api/comms/telegram/credentials', { config: forConnections, schema: { body: Credentials } }, ({ body }) => {
    const { vault, status } = state.get()
    if (!/^\+?[\d\s()-]{8,20}$/.test(body.phone)) throw new Refusal(422, 'Telefon numarası anlaşılamadı.')
    if (!/^\d+$/.test(body.api_id)) throw new Refusal(422, 'api_id yalnızca rakamlardan oluşur.')
    if (body.api_hash || !vault.has_api_key) checkSecret(body.api_hash, 'Telegram bu api_hash değerini kabul etmedi.')
    state.change({
      status: { ...status, credentials_ready: true },
      vault: {
        has_api_key: true,
        api_hash_masked: body.api_hash ? maskSecret(body.api_hash) : vault.api_hash_masked,
        has_password: Boolean(body.password) || vault.has_password,
      },
    })
    return done
  })

  app.post('/api/comms/telegram/send-code', { config: forConnections }, () => {
    if (!state.get().vault.has_api_key) throw new Refusal(409, 'Önce uygulama bilgilerini kasaya kaydedin.')
    state.change({ isCodeSent: true })
    return done
  })

  app.post('/api/comms/telegram/verify-code', { config: forConnections, schema: { body: Code } }, ({ body }) => {
    const { isCodeSent, status } = state.get()
    if (!isCodeSent) throw new Refusal(409, 'Önce bir kod isteyin.')
    if (!/^\d{5}$/.test(body.code) || body.code === wrongCode) throw new Refusal(422, 'Kod yanlış veya süresi dolmuş.')
    const account = { username: 'orvel_ornek', first_name: 'Orvel' }
    state.change({ isCodeSent: false, status: { ...status, listener_running: true, account } })
    return done
  })
}
