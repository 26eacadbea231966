import { computed, ref } from 'vue'
import { localStore } from '@/platform/storage'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Groups } from '../contract'
import { promptTime } from './listOrder'

const closingTimesKey = 'tovin_conv_closed_at_map'

/** The three groups of the list: what is open, the chats about CRM contacts, and the vault of what was closed. */
export function createGroups(workspace: Pick<Workspace, 'conversations' | 'crm'>): Groups {
  /** When this device saw each conversation closed, in epoch seconds. */
  const localClosedAt = ref<Record<string, number>>(storedClosingTimes())
  const listed = () => workspace.conversations.conversations.value

  const contactChats = computed(
    () => new Set(workspace.crm.crmContactsDirectory.value.map((contact) => String(contact.crm_conversation_id ?? ''))),
  )

  function isConvCrmContactChat(conversation: Conversation) {
    const { id = '', is_crm_contact_chat, crm_contact_id } = conversation ?? {}
    if (!id || id.startsWith('crm-command-hub')) return false
    return Boolean(is_crm_contact_chat || crm_contact_id) || id.startsWith('crm-contact-') || contactChats.value.has(id)
  }

  const isConvInVault = (conversation: Conversation) => Boolean(conversation?.is_closed) && !conversation.pending_close

  function getConvClosedAtSec(conversation: Conversation) {
    if (!isConvInVault(conversation)) return 0
    const { id, closed_at, updated_at } = conversation
    return closed_at || localClosedAt.value[id] || updated_at || promptTime(conversation)
  }

  function recordLocalClosedAt(id: string, closedAt = Date.now() / 1000) {
    if (!Number.isFinite(closedAt) || closedAt <= 0) return
    localClosedAt.value[id] = closedAt
    localStore.writeJson(closingTimesKey, localClosedAt.value)
  }

  function clearLocalClosedAt(id: string) {
    if (!(id in localClosedAt.value)) return
    delete localClosedAt.value[id]
    localStore.writeJson(closingTimesKey, localClosedAt.value)
  }

  const unvaulted = computed(() => listed().filter((one) => !isConvInVault(one)))
  const crmContactConversations = computed(() => unvaulted.value.filter(isConvCrmContactChat))
  const lastTime = (one: Conversation) => getConvClosedAtSec(one) || promptTime(one)

  return {
    archiveConversations: computed(() => unvaulted.value.filter((one) => !isConvCrmContactChat(one))),
    crmContactConversations,
    vaultConversations: computed(() =>
      listed()
        .filter(isConvInVault)
        .map((one) => ({ one, time: lastTime(one) }))
        .toSorted((one, other) => other.time - one.time)
        .map(({ one }) => one),
    ),
    crmUnreadCount: computed(() => crmContactConversations.value.filter(workspace.conversations.isConvUnread).length),
    isConvCrmContactChat,
    isConvInVault,
    recordLocalClosedAt,
    clearLocalClosedAt,
    getConvClosedAtSec,
    isVaultAccordionOpen: ref(false),
  }
}

function storedClosingTimes() {
  const stored = localStore.readJson<Record<string, number>>(closingTimesKey)
  return stored && typeof stored === 'object' && !Array.isArray(stored) ? stored : {}
}
