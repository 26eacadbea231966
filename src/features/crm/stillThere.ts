import type { Ref } from 'vue'
import type { CrmContact } from './contract'
import type { Neighbours } from './neighbours'

/** The window that lies on top of the page, be it the page's own or one of the outside screen's. */
const topWindow = () => [...document.querySelectorAll('[aria-modal="true"]:not(.leaving)')].at(-1)

/**
 * Notes where somebody stands who asks for the conversation about a contact. When it has come, the function that this
 * returns says whether it may open: who has turned to another contact or window is not taken along either.
 */
export function notePlace(
  { conversations }: Pick<Neighbours, 'conversations'>,
  activeCrmContact: Ref<CrmContact | null>,
  wanted?: CrmContact | null,
  mayTakeAlong = conversations.mayTakeAlong(),
) {
  const contact = () => activeCrmContact.value?.id
  const before = { contact: contact(), window: topWindow() }
  return () =>
    mayTakeAlong() &&
    // The press itself may select its contact, or close the window in which it was made.
    [before.contact, wanted?.id].includes(contact()) &&
    [before.window, undefined].includes(topWindow())
}
