import { ref, watch, type Ref } from 'vue'
import { tabStore } from '@/platform/storage'

/**
 * What is typed and not saved outlives the page: the workspace drops the frame it stands in as soon as something else is
 * shown.
 */
export function keptInTab<State extends object>(key: string, begin: () => State): Ref<State> {
  const state = ref({ ...begin(), ...tabStore.readJson<State>(key) }) as Ref<State>
  watch(state, (now) => tabStore.writeJson(key, now), { deep: true })
  return state
}
