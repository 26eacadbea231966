import { ownerAccount } from '@/config/owner'
import type { UserAccount } from '@/features/users/contract'
import { ACCOUNT, USER_TOKEN } from './lockRules'

/*
 * A page is one person's for as long as it lives, and so is the place where it keeps what it remembers for him. The
 * things of whoever worked at the device first lie under their plain names, those of all others under "name:key".
 */

/** Where he is, what he was told, what he has begun to write or say, and what the server has not taken yet. */
const personal =
  /^tovin_(active_conv_|selected_|last_(active_screen|list)|is_new_chat|refresh_restore|input_draft|composer_|draft$|prepared_prompt|voice_draft|in_flight_voice|typed_|notifications_feed|(dismissed_)?pending_|queue_|untold_prompts|factory_(last_)?dept|repo_lab_overrides|(radar|academy|library)_prompt)/

const FIRST = 'tovin_first_person'

/** His account's id says it, because he may get another user name. */
export const personOf = ({ id }: { id: string }) => id.replace(/^usr_/, '')

/** Whoever has signed in at the device last, in any of its tabs. */
export function accountHere(): UserAccount | null {
  try {
    const account = JSON.parse(localStorage.getItem(ACCOUNT) ?? 'null') as Partial<UserAccount> | null
    return account?.id && account.username ? (account as UserAccount) : null
  } catch {
    return null
  }
}

export const personHere = () => personOf(accountHere() ?? ownerAccount)

let own = ''

/** Also once the server has said whose the page is: until then, all that lies here is nobody's yet. */
export function beginPage() {
  own = ''
  const person = personHere()
  try {
    const first = localStorage.getItem(FIRST)
    if (first && first !== person) own = `${person}:`
    // Whose a sign-in is that stands alone, only the server knows.
    const isKnown = accountHere() !== null || !localStorage.getItem(USER_TOKEN)
    if (!first && isKnown) localStorage.setItem(FIRST, person)
    sortFormerTab(first ?? person)
  } catch {
    // Where nothing can be kept, there is nothing to mix up.
  }
}
beginPage()

/** In a tab that a former release has left, all lies under plain names, and this says whose it is. */
function sortFormerTab(first: string) {
  const tabOf = sessionStorage.getItem('tovin_tab_of')
  sessionStorage.removeItem('tovin_tab_of')
  if (!tabOf || tabOf === first) return
  for (const key of Object.keys(sessionStorage).filter((one) => personal.test(one))) {
    sessionStorage.setItem(`${tabOf}:${key}`, sessionStorage.getItem(key)!)
    sessionStorage.removeItem(key)
  }
}

export const placeOf = (key: string) => (personal.test(key) ? own + key : key)

/** Under which name this page knows what lies there; null for what is somebody else's. */
export function keyAt(place: string): string | null {
  const key = own && place.startsWith(own) ? place.slice(own.length) : place
  return placeOf(key) === place ? key : null
}
