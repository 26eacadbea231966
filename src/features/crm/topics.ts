import type { Conversation } from '@/wire/conversations'
import { contactPrefix } from './contactConversations'
import type { CrmContact } from './contract'

/** Something that is talked about in a conversation of its own, which may have been continued in further parts. */
export interface Topic {
  projectId: string
  title: string
  /** Begins the id of its first conversation; the time follows. */
  idPrefix: string
  contact?: CrmContact
  /** What tells its conversations from others, for the server and in the list. */
  marks: Pick<Conversation, 'is_crm_contact_chat' | 'crm_contact_id' | 'is_zen_room_chat'>
  /** Which of the project's conversations are its parts. */
  parts(listed: Conversation[]): Conversation[]
}

const rootOf = ({ id, family_root_id }: Conversation) => family_root_id || id

export function contactTopic(contact: CrmContact, projectId: string): Topic {
  const title = contact.full_name?.trim() || contact.id
  const name = stripConvPartSuffix(title)

  function parts(listed: Conversation[]) {
    const linked = listed.find(({ id }) => id === contact.crm_conversation_id)
    const root = linked && rootOf(linked)
    const owners = new Map(listed.flatMap((one) => (one.crm_contact_id ? [[rootOf(one), one.crm_contact_id]] : [])))
    return listed.filter((conversation) => {
      const { id, crm_contact_id, family_root_id, parent_conv_id, title: itsTitle } = conversation
      if (id === contact.crm_conversation_id) return true
      // Namesakes exist: what is said about one of them must not reach the other's conversation.
      const whose = crm_contact_id || owners.get(rootOf(conversation))
      if (whose) return whose === contact.id
      if (root && [id, family_root_id, parent_conv_id].includes(root)) return true
      const key = stripConvPartSuffix(itsTitle)
      return key === name || (name.length >= 3 && key.startsWith(`${name} `))
    })
  }

  return {
    projectId,
    title,
    idPrefix: contactPrefix(contact),
    contact,
    marks: { is_crm_contact_chat: true, crm_contact_id: contact.id },
    parts,
  }
}

export const commandHub = (projectId: string): Topic => ({
  projectId,
  title: '🧭 CRM Komuta Merkezi',
  idPrefix: `crm-command-hub-${projectId}-`,
  marks: { is_crm_contact_chat: false, crm_contact_id: null },
  parts: (listed) =>
    listed.filter(({ id, title = '' }) => id.startsWith('crm-command-hub') || /crm\s*komuta\s*merkezi/i.test(title)),
})

export const zenRoom: Topic = {
  projectId: 'tovin',
  title: '🧘 Zen Odası',
  idPrefix: 'zen-room-tovin-',
  marks: { is_zen_room_chat: true },
  parts: (listed) =>
    listed.filter(
      ({ id, title = '', is_zen_room_chat }) =>
        is_zen_room_chat || id.startsWith('zen-room-') || /zen\s*odas[ıi]/i.test(title),
    ),
}

/** The newest part comes first. */
export const newestFirst = (parts: Conversation[]) =>
  parts.toSorted((one, other) => (other.part_number ?? 0) - (one.part_number ?? 0) || lastUse(other) - lastUse(one))

const lastUse = ({ last_prompt_at, mtime }: Conversation) => last_prompt_at ?? mtime ?? 0

/** What the titles of a topic's parts have in common: they end in " #2", " #3" and so on. */
export const stripConvPartSuffix = (title?: string | null) =>
  (title ?? '').trim().replace(/#\d+$/, '').trim().toLowerCase()
