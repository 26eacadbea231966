import { onMounted, ref } from 'vue'

/**
 * The slide on show and its neighbours are drawn at once, the others as soon as the page has nothing else to do: so the
 * first card is there sooner, and a swipe still finds the next one ready.
 */
export function useDrawnSlides(shown: () => number) {
  const areAllDrawn = ref(false)
  const drawAll = () => void (areAllDrawn.value = true)
  onMounted(() => void (window.requestIdleCallback ?? setTimeout)(drawAll))
  return (place: number) => areAllDrawn.value || Math.abs(place - shown()) <= 1
}
