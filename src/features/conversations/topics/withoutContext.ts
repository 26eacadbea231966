import type { Conversation } from '@/wire/conversations'

export const catalogLab = 'reels-catalog-lab'

const mediaTitle =
  /medya\s*(?:&|ve|\+)?\s*reels|reels\s*(?:&|ve|\+)?\s*katalog|kataloglayıcı|(?:medya|reels|video)\s*inceleme/i
const routedTitle = /crm\s*komuta\s*merkezi|zen\s*odas[ıi]/i
const routedId = /^(?:crm-command-hub|crm-contact-|zen-room-)/

/** Every prompt of this conversation runs on its own, without what was said before. */
export function runsWithoutContext(conversation: Conversation): boolean {
  const id = conversation.id.trim()
  if (!id) return false
  return (
    id.startsWith('reels-catalog') ||
    routedId.test(id) ||
    isMarkedWithoutContext(conversation) ||
    belongsToCatalog(conversation) ||
    mediaTitle.test(conversation.title ?? '') ||
    routedTitle.test(conversation.title ?? '')
  )
}

/** Links to media are collected and reviewed here, and nothing else. */
export function isMediaCatalog(conversation: Conversation): boolean {
  const { id, is_crm_contact_chat, crm_contact_id, is_zen_room_chat } = conversation
  if (routedId.test(id) || is_crm_contact_chat || crm_contact_id || is_zen_room_chat) return false
  return id.startsWith('reels-catalog') || belongsToCatalog(conversation) || mediaTitle.test(conversation.title ?? '')
}

const isMarkedWithoutContext = (one: Conversation) =>
  Boolean(
    one.stateless ||
    one.is_stateless ||
    one.no_context ||
    one.is_crm_contact_chat ||
    one.crm_contact_id ||
    one.is_zen_room_chat,
  )

const belongsToCatalog = (one: Conversation) =>
  Boolean(one.is_reels_lab || one.is_media_review) ||
  one.parent_conv_id === catalogLab ||
  one.family_root_id === catalogLab

/** The conversation that takes media links: an open one before a closed one. */
export function mediaCatalogOf(conversations: Conversation[]): Conversation | null {
  const catalogs = conversations.filter(isMediaCatalog)
  return catalogs.find((one) => !one.is_closed) ?? catalogs[0] ?? null
}
