import { changeHands } from '@/features/users/signIn/belongings'
import { ACCOUNT } from '@/platform/lockRules'
import { localStore, tabStore } from '@/platform/storage'

const signedIn = () => localStore.readJson<{ username: string }>(ACCOUNT)?.username ?? 'orvel'

/** The next page that a test makes is this person's, on the same device. */
export function signInNext(username: string) {
  for (const store of [localStore, tabStore]) changeHands(store, signedIn(), username)
  localStore.writeJson(ACCOUNT, { id: `usr_${username}`, username })
}
