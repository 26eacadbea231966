/** What the page can see of the screen at one moment; all lengths in CSS pixels. */
export interface Sight {
  width: number
  /** The height that the page is laid out for. */
  fullHeight: number
  /** The height that is really visible. */
  visualHeight: number
  /** The keyboard's height as the Android shell tells it; 0 without one. */
  shellKeyboard: number
  isWriting: boolean
  hasTouch: boolean
}

/** The screen without a keyboard, as far as it is known. */
export interface Baseline {
  width: number
  height: number
}

const ROTATED = 50

export function nextBaseline(sight: Sight, known: Baseline): Baseline {
  const { width, fullHeight, visualHeight, shellKeyboard, isWriting, hasTouch } = sight
  const height = Math.max(fullHeight, visualHeight)
  if (Math.abs(width - known.width) > ROTATED) return { width, height }
  if (isWriting || shellKeyboard > 80) return known
  // Without touch there is no keyboard on the screen: the window itself has become smaller.
  if (!hasTouch || visualHeight > known.height) return { ...known, height }
  return known
}

/** The height that the keyboard leaves free; null while there is no keyboard. */
export function heightAboveKeyboard(sight: Sight, known: Baseline): number | null {
  const { fullHeight, visualHeight, shellKeyboard } = sight
  const baseline = Math.max(fullHeight, known.height)
  const shrunkBy = baseline - visualHeight
  if (shrunkBy <= 80 && shellKeyboard <= 40) return null
  const liesOverPage = shrunkBy <= 50 && shellKeyboard > 50 && baseline > shellKeyboard + 150
  return liesOverPage ? baseline - shellKeyboard : visualHeight
}
