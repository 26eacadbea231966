import { expect, it } from 'vitest'
import type { Conversation } from '@/wire/conversations'
import { contactOfChat } from './chatContact'

const directory = [
  { id: '!!', full_name: 'Adsız' },
  { id: 'c1', full_name: 'Ali Kaya', crm_conversation_id: 'linked' },
  { id: 'c2', full_name: 'Eleni Markou' },
]

it.each<[string, string, Conversation | null, string | undefined]>([
  ['no chat', '', null, undefined],
  ['a chat that names him', 'x', { id: 'x', crm_contact_id: 'c2' }, 'Eleni Markou'],
  ['one whom the directory lacks', 'x', { id: 'x', crm_contact_id: 'c9', title: 'CRM • Anna Weber #3' }, 'Anna Weber'],
  ['one without any name', 'x', { id: 'x', crm_contact_id: 'c9' }, 'CRM Kişisi'],
  ['the linked chat', 'linked', { id: 'linked', title: 'Teklif' }, 'Ali Kaya'],
  ['an id that holds his', 'crm-contact-c2-17', null, 'Eleni Markou'],
  ['an id that holds nobody’s', 'crm-contact--17', null, undefined],
  ['a title with his name', 'x', { id: 'x', title: 'crm · eleni markou #2' }, 'Eleni Markou'],
  ['the command hub', 'x', { id: 'x', title: 'CRM • Komuta Merkezi' }, undefined],
  ['any other title', 'x', { id: 'x', title: 'Eleni Markou' }, undefined],
])('finds whom a chat is about: %s', (_, id, conversation, name) => {
  const chat = { id, conversation: conversation ?? undefined, title: '', projectId: 'tovin' }
  expect(contactOfChat(chat, directory)?.full_name).toBe(name)
})
