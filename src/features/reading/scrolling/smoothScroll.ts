/** Scrolls that the page makes by itself, one for each display frame: of several the last one counts. */
export function createSmoothScroll() {
  let frame = 0

  return function scrollTo(element: HTMLElement, top: number) {
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(() => element.scrollTo({ top, behavior: wantsStillness() ? 'auto' : 'smooth' }))
  }
}

const wantsStillness = () => matchMedia('(prefers-reduced-motion: reduce)').matches
