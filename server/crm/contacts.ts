import { Type } from 'typebox'
import type { CrmContact } from '../../src/features/crm/contract.ts'
import { type Api, Id, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import contacts from './contacts.json' with { type: 'json' }
import { forEverybody } from '../users/forWhom.ts'

const Named = Type.Object({ id: Id })
const Link = Type.Object({ crm_conversation_id: Id })

/** The company's contacts and the conversations in which they are talked about. */
export function contactRoutes(app: Api, { records, rights }: Company) {
  const links = records.shelf<string>('crm_links')
  const withLink = (contact: CrmContact): CrmContact => {
    const crm_conversation_id = links.get(contact.id)
    return crm_conversation_id ? { ...contact, crm_conversation_id } : contact
  }

  app.get('/api/crm/contacts', { config: forEverybody }, (request) => ({
    contacts: rights.known(request, contacts).map(withLink),
  }))

  app.patch('/api/crm/contacts/:id', { config: forEverybody, schema: { params: Named, body: Link } }, (request) => {
    const contact = contacts.find(({ id }) => id === request.params.id)
    if (!contact) throw new Refusal(404, 'Böyle bir kişi yok.')
    rights.requireProjects(request, contact)
    links.put(contact.id, request.body.crm_conversation_id)
    return { ok: true }
  })
}
