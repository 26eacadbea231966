import { ACCOUNT } from '@/platform/lockRules'
import { beginPage } from '@/platform/places'
import { localStore } from '@/platform/storage'

/** The next page that a test makes is this person's, on the same device. */
export function signInNext(username: string) {
  localStore.writeJson(ACCOUNT, { id: `usr_${username}`, username })
  beginPage()
}
