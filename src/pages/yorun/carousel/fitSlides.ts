import { nextTick } from 'vue'

const COMPACT = 'compact-overflow-fit'
const TOLERANCE_PX = 2

const overflows = (slide: Element) => slide.scrollHeight - slide.clientHeight > TOLERANCE_PX

/**
 * Makes each slide fit the screen in landscape: first with tighter contents, then smaller as a whole. Looking and
 * changing take turns over all slides together, because each look after a change lays the page out anew.
 */
function fitActiveSlideToViewport() {
  const slides = [...document.querySelectorAll('.yorun-carousel-slide')]
  const cardOf = (slide: Element) => slide.firstElementChild as HTMLElement | null
  for (const slide of slides) {
    slide.classList.remove(COMPACT)
    cardOf(slide)?.style.removeProperty('zoom')
  }
  if (innerWidth < innerHeight) return

  const tooTall = slides.filter((slide) => slide.clientHeight >= 80 && overflows(slide))
  for (const slide of tooTall) slide.classList.add(COMPACT)
  const zooms = tooTall
    .filter(overflows)
    .map((slide) => [cardOf(slide), (slide.clientHeight - TOLERANCE_PX) / slide.scrollHeight] as const)
  for (const [card, zoom] of zooms) card?.style.setProperty('zoom', Math.min(0.98, Math.max(0.7, zoom)).toFixed(3))
}

let isPlanned = false

/** Measures what was drawn last, once for each frame. */
export function fitSlides() {
  if (isPlanned) return
  isPlanned = true
  void nextTick(() =>
    requestAnimationFrame(() => {
      isPlanned = false
      fitActiveSlideToViewport()
    }),
  )
}
