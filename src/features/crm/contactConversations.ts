import type { CrmContact } from './contract'

const slugOf = ({ id }: CrmContact) => id.replace(/[^\w-]/g, '').slice(0, 32)

/** With this begin the ids of a contact's conversations; the time follows. */
export const contactPrefix = (contact: CrmContact) => `crm-contact-${slugOf(contact)}-`

/** An id of which nothing is left there would fit every contact like it. */
export const isNamedAfter = (contact: CrmContact, conversationId: string) =>
  slugOf(contact) !== '' && conversationId.startsWith(contactPrefix(contact))
