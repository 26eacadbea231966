import { computed, ref, type ComputedRef } from 'vue'
import type { RadarFeedCard } from './cards'

interface Neighbours {
  visibleCards: ComputedRef<RadarFeedCard[]>
  openMindmapModal(book: RadarFeedCard): void
}

const SWIPE_PX = 45
/** So high over the lower edge of a film lie its controls. */
const FILM_CONTROLS_PX = 72

/** Shows the medium of one card after the other, in a circle. */
export function createMediaViewer({ visibleCards, openMindmapModal }: Neighbours) {
  const showMediaViewer = ref(false)
  const activeMediaIndex = ref(0)
  const activeMediaCard = computed(
    () => visibleCards.value[activeMediaIndex.value] ?? visibleCards.value.at(-1) ?? null,
  )

  /** A book has no medium: its map opens instead. */
  function openMedia(index: number) {
    const card = visibleCards.value[index]
    if (!card) return
    if (card.isLibrary) return openMindmapModal(card)
    activeMediaIndex.value = index
    showMediaViewer.value = true
  }

  const closeMedia = () => void (showMediaViewer.value = false)

  function step(by: 1 | -1) {
    const count = visibleCards.value.length
    if (count) activeMediaIndex.value = (activeMediaIndex.value + by + count) % count
  }
  const nextMedia = () => step(1)
  const prevMedia = () => step(-1)

  let startX: number | null = null
  let distance = 0

  function begin(x: number, y: number, target: EventTarget | null) {
    const isSeeking = target instanceof HTMLVideoElement && y > target.getBoundingClientRect().bottom - FILM_CONTROLS_PX
    startX = isSeeking ? null : x
    distance = 0
  }

  function moveTo(x: number) {
    if (startX !== null) distance = x - startX
  }

  function end() {
    if (startX === null) return
    startX = null
    if (distance < -SWIPE_PX) nextMedia()
    else if (distance > SWIPE_PX) prevMedia()
  }

  const swipe = {
    touchstart: ({ touches: [finger], target }: TouchEvent) => finger && begin(finger.clientX, finger.clientY, target),
    touchmove: ({ touches: [finger] }: TouchEvent) => finger && moveTo(finger.clientX),
    touchend: end,
    mousedown: ({ clientX, clientY, target }: MouseEvent) => begin(clientX, clientY, target),
    // The button may have been let go where nobody told of it: over a player, or outside the page.
    mousemove: ({ clientX, buttons }: MouseEvent) => (buttons ? moveTo(clientX) : (startX = null)),
    mouseup: end,
  }

  return {
    showMediaViewer,
    activeMediaIndex,
    activeMediaCard,
    openMedia,
    closeMedia,
    nextMedia,
    prevMedia,
    /** For the whole viewer: a swipe may begin anywhere. */
    swipe,
  }
}
