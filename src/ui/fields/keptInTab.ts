import { ref, watch, type Ref } from 'vue'
import { ownerAccount } from '@/config/owner'
import { ACCOUNT } from '@/platform/lockRules'
import { localStore, tabStore } from '@/platform/storage'

const signedIn = () => localStore.readJson<{ username?: string }>(ACCOUNT)?.username || ownerAccount.username
const placeOf = (key: string) => `${key}:${signedIn()}`

/**
 * What is typed and not saved outlives the page: the workspace drops the frame it stands in as soon as something else is
 * shown. It waits for its writer, and nobody who signs in after him finds it.
 */
export function keptInTab<State extends object>(key: string, begin: () => State): Ref<State> {
  let place = placeOf(key)
  const read = () => ({ ...begin(), ...tabStore.readJson<State>(place) })
  const state = ref(read()) as Ref<State>
  watch(state, (now) => tabStore.writeJson(place, now), { deep: true, flush: 'sync' })
  globalThis.addEventListener?.('storage', () => {
    if (place === placeOf(key)) return
    place = placeOf(key)
    state.value = read()
  })
  return state
}
