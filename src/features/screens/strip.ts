/** The measures of the strip in the header, in pixels, by the width of the page. */
export interface StripMeasures {
  btnWidth: number
  gap: number
  /** The space inside the strip's window, both sides together. */
  padX: number
  /** From one button to the next. */
  step: number
  /** The buttons' height, and the corners of the light under the active one. */
  height: number
  radius: number
  /** The window's inner width while it cannot be measured. */
  fallbackWidth: number
}

const narrow: StripMeasures = { btnWidth: 31, gap: 2.5, padX: 4, step: 33.5, height: 28, radius: 8, fallbackWidth: 204 }
const wide: StripMeasures = { btnWidth: 40, gap: 4, padX: 8, step: 44, height: 32, radius: 9, fallbackWidth: 358 }
const WIDE_FROM = 640
const EDGE_MARGIN = 14
const RUBBER_BAND = 0.25

export interface StripBounds {
  totalW: number
  availableW: number
  /** The offset at which the last button is at the right edge; 0 when all fit. */
  minScroll: number
  maxScroll: 0
}

export const measuresFor = (pageWidth: number) => (pageWidth >= WIDE_FROM ? wide : narrow)

export function boundsOf({ btnWidth, gap, padX }: StripMeasures, windowWidth: number, buttons: number): StripBounds {
  const totalW = buttons * btnWidth + (buttons - 1) * gap
  const availableW = Math.max(80, windowWidth - padX)
  return { totalW, availableW, minScroll: Math.min(0, availableW - totalW), maxScroll: 0 }
}

export const clampOffset = (offset: number, { minScroll }: StripBounds) =>
  Math.min(0, Math.max(minScroll, Math.round(offset)))

/** The offset that brings a button into view, moving no further than it must. */
export function offsetShowing(index: number, offset: number, { btnWidth, step }: StripMeasures, bounds: StripBounds) {
  if (bounds.minScroll >= 0) return 0
  const left = index * step
  const right = left + btnWidth
  if (left < -offset + EDGE_MARGIN) return clampOffset(EDGE_MARGIN - left, bounds)
  if (right > -offset + bounds.availableW - EDGE_MARGIN)
    return clampOffset(bounds.availableW - EDGE_MARGIN - right, bounds)
  return clampOffset(offset, bounds)
}

/** Where the strip is drawn: pulled beyond an end, it follows with a quarter of the way. */
export function displayedOffset(offset: number, { minScroll }: StripBounds): number {
  if (offset > 0) return Math.round(offset * RUBBER_BAND)
  if (offset < minScroll) return Math.round(minScroll + (offset - minScroll) * RUBBER_BAND)
  return Math.round(offset)
}
