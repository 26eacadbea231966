import { ref, watch, type Ref } from 'vue'
import { personHere } from '@/platform/places'
import { tabStore } from '@/platform/storage'

const placeOf = (key: string) => `${key}:${personHere()}`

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
