import { ref } from 'vue'

const SWAP = 110

/**
 * One of several things on show. What counts changes at once; what is seen goes away first and then comes back as the
 * new one.
 */
export function useCarousel(count: number) {
  const current = ref(0)
  const seen = ref(0)
  /** -1, 0 or +1 while the old one goes; null otherwise. */
  const going = ref<number | null>(null)

  function show(index: number, direction = 0) {
    const next = (index + count) % count
    current.value = next
    going.value = direction
    setTimeout(() => {
      seen.value = next
      going.value = null
    }, SWAP)
  }

  return { current, seen, going, show }
}
