import { Type } from 'typebox'
import { type Api, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import addressBook from './addressBook.json' with { type: 'json' }
import { forEverybody } from '../users/forWhom.ts'

const Message = Type.Object({
  recipient: Type.String({ minLength: 3, maxLength: 200 }),
  message: Type.String({ minLength: 1, maxLength: 20_000 }),
})

/** Messages to customers. They go nowhere from here: what was asked stands in the list of requests. */
export function messageRoutes(app: Api, _company: Company) {
  app.get('/api/settings/address-book', { config: forEverybody }, () => addressBook)
  app.post('/api/whatsapp/send', { config: forEverybody, schema: { body: Message } }, ({ body }) => {
    if (!/^\d{10,15}$/.test(body.recipient)) throw new Refusal(422, 'Alıcı anlaşılamadı.')
    return { success: true, status: 'sent', crm_synced_contacts: [] }
  })
}
