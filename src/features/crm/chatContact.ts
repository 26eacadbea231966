import type { Conversation } from '@/wire/conversations'
import { isNamedAfter } from './contactConversations'
import type { CrmContact } from './contract'

interface OpenChat {
  id: string
  /** As the list has it. */
  conversation?: Conversation
  /** As the chat's header has it. */
  title: string
  projectId: string
}

const crmMark = /^CRM\s*[•·]\s*/i
const partSuffix = /\s*#\d+$/
const sameName = (one = '', other = '') => one.trim().toLowerCase() === other.trim().toLowerCase()

/** Whom the open conversation is about, if it is about one of the company's contacts. */
export function contactOfChat(chat: OpenChat, directory: CrmContact[]): CrmContact | null {
  const { id, conversation } = chat
  if (!id) return null
  const title = (conversation?.title || chat.title || '').trim()
  const named = conversation?.crm_contact_id
  if (named) return directory.find((contact) => contact.id === named) ?? contactFromTitle(named, title, chat)

  const linked = directory.find((contact) => contact.crm_conversation_id === id)
  if (linked) return linked
  const slugged = directory.find((contact) => isNamedAfter(contact, id))
  if (slugged) return slugged
  if (!crmMark.test(title) || /komuta merkezi/i.test(title)) return null
  const name = title.replace(crmMark, '').replace(partSuffix, '')
  return directory.find(({ full_name }) => full_name && sameName(full_name, name)) ?? null
}

/** The directory may not be there yet, or not have him any more. */
function contactFromTitle(id: string, title: string, { conversation, projectId }: OpenChat): CrmContact {
  const name = title.replace(/^CRM\s*[•·:-]\s*/i, '').replace(partSuffix, '')
  return { id, full_name: name.trim() || 'CRM Kişisi', project_id: conversation?.project_id || projectId }
}
