import { readFileSync } from 'node:fs'
import { Type } from 'typebox'
import type { ViberStatus } from '../../src/wire/connections/viber.ts'
import { type Api, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { storedState } from './storedState.ts'
import { forConnections, forEverybody } from '../users/forWhom.ts'

const Message = Type.Object({
  recipient: Type.String({ maxLength: 200 }),
  message: Type.String({ minLength: 1, maxLength: 20_000 }),
})

/** A group by its name, or a phone number in whatever way somebody writes it. */
const isRecipient = (text: string) =>
  /^group:.{3,}$/.test(text) || (/^\+?[\d\s().-]+$/.test(text) && /^\d{10,15}$/.test(text.replace(/\D/g, '')))

/** The messenger client that runs on the server. Messages go nowhere from here. */
export function viberRoutes(app: Api, company: Company) {
  const paired = {
    connected: true,
    phone_number: '+306900000000',
    history_synced: true,
    device: { desktop_running: true },
  }
  const state = storedState(company, 'viber', (): ViberStatus => paired)
  const pairingPage = readFileSync(new URL('viberPairing.html', import.meta.url))

  app.get('/api/viber/status', { config: forEverybody }, () => state.get())

  app.post('/api/viber/send', { config: forEverybody, schema: { body: Message } }, ({ body }) => {
    if (!isRecipient(body.recipient)) throw new Refusal(422, 'Alıcı anlaşılamadı.')
    // As the real client does it: it answers, and says no in its answer.
    if (!state.get().connected) return { success: false, error: 'Viber bu sunucuyla eşleşmiyor.' }
    return { success: true, status: 'sent', crm_synced_contacts: [] }
  })

  app.get('/static/qr', { config: forEverybody }, (_request, reply) =>
    reply.type('text/html; charset=utf-8').send(pairingPage),
  )
  app.post('/api/viber/pair', { config: forConnections }, () => state.change(paired))
  app.post('/api/viber/unpair', { config: forConnections }, () =>
    state.change({ connected: false, history_synced: false, device: { desktop_running: false } }),
  )
}
