import { ref, watch, type Ref } from 'vue'
import { personHere } from '@/platform/places'
import { draftStore } from '@/platform/storage'

/**
 * What is typed and not saved outlives the page: the workspace drops the frame it stands in as soon as something else is
 * shown. It waits for its writer, and nobody who signs in after him finds it. Where people sign in to the page itself,
 * `person` says who writes.
 */
export function keptForm<State extends object>(key: string, begin: () => State, person = personHere): Ref<State> {
  const placeNow = () => `${key}:${person()}`
  let place = placeNow()
  const read = () => ({ ...begin(), ...draftStore.readJson<State>(place) })
  const state = ref(read()) as Ref<State>
  watch(state, (now) => draftStore.writeJson(place, now), { deep: true, flush: 'sync' })
  globalThis.addEventListener?.('storage', () => {
    if (place === placeNow()) return
    place = placeNow()
    state.value = read()
  })
  return state
}
