import type { Ref } from 'vue'
import type { CrmContact } from './contract'
import type { Neighbours } from './neighbours'

/** The window that lies on top of the page, be it the page's own or one of the outside screen's. */
const topWindow = () => [...document.querySelectorAll('[aria-modal="true"]:not(.leaving)')].at(-1)

/**
 * Notes where somebody stands who asks for a conversation. When it has come, the function that this returns says whether
 * he is still there: who has gone elsewhere, locked the page, or writes or speaks by now, is not taken along.
 */
export function notePlace(
  { composer, screens, users, voice }: Neighbours,
  activeCrmContact: Ref<CrmContact | null>,
  wanted?: CrmContact | null,
) {
  const place = () =>
    JSON.stringify([
      screens.activeMainScreen.value,
      composer.inputPrompt.value,
      voice.isVoicePromptActive(),
      users.isAppSessionLocked.value,
    ])
  const contact = () => activeCrmContact.value?.id
  const before = { place: place(), contact: contact(), window: topWindow() }
  return () =>
    place() === before.place &&
    // The press itself may select its contact, or close the window in which it was made.
    [before.contact, wanted?.id].includes(contact()) &&
    [before.window, undefined].includes(topWindow())
}
