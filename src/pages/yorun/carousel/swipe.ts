/** How a finger or the mouse drags a row of slides. Nothing here knows the page: it is all arithmetic. */
export interface Swipe {
  x: number
  y: number
  startedAt: number
  /** How far it has gone to the right, once it is clear that it goes sideways. */
  dx: number
  axis: 'undecided' | 'horizontal' | 'vertical'
}

export interface CarouselBounds {
  cur: number
  len: number
  /** Only the question on show is there; the next one comes in its place. */
  isSingleSlide: boolean
}

export type SwipeEnd = 'next' | 'previous' | 'stay'

export const startSwipe = (x: number, y: number, startedAt: number): Swipe => ({
  x,
  y,
  startedAt,
  dx: 0,
  axis: 'undecided',
})

export function moveSwipe(swipe: Swipe, x: number, y: number): Swipe {
  const dx = x - swipe.x
  const across = Math.abs(dx)
  const along = Math.abs(y - swipe.y)
  if (swipe.axis === 'horizontal') return { ...swipe, dx }
  if (swipe.axis === 'vertical') return swipe
  if (across > 10 && across > 1.15 * along) return { ...swipe, dx, axis: 'horizontal' }
  if (along > 14 && along > across) return { ...swipe, axis: 'vertical' }
  return swipe
}

/** How far the row follows, in pixels: reluctantly where it ends. */
export function followingOf(dx: number, { cur, len, isSingleSlide }: CarouselBounds): number {
  if (isSingleSlide) return 0.45 * dx
  const isBeyondEnd = (cur === 0 && dx > 0) || (cur === len - 1 && dx < 0)
  return isBeyondEnd ? 0.28 * dx : dx
}

export function endSwipe(
  { axis, dx, startedAt }: Swipe,
  at: number,
  { cur, len, isSingleSlide }: CarouselBounds,
): SwipeEnd {
  const isQuick = at - startedAt < 260
  const isFar = Math.abs(dx) >= 42 || (Math.abs(dx) >= 20 && isQuick)
  if (axis !== 'horizontal' || !isFar) return 'stay'
  if (dx < 0) return isSingleSlide || cur < len - 1 ? 'next' : 'stay'
  return isSingleSlide || cur > 0 ? 'previous' : 'stay'
}

/** The click that ends a swipe is none. */
export const endsInClick = ({ axis, dx }: Swipe) => axis !== 'horizontal' || Math.abs(dx) <= 12
