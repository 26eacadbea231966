import { shallowRef, watch } from 'vue'

/** What a layer shows, and goes on showing while it leaves. */
export function useLastShown<Shown>(shown: () => Shown | null | undefined) {
  const last = shallowRef(shown() ?? null)
  watch(shown, (now) => now && (last.value = now), { flush: 'sync' })
  return last
}
