import type { CSSProperties } from 'vue'

interface Box {
  left: number
  right: number
  top: number
  bottom: number
}

const GAP = 6
const MARGIN = 8
/** With less room than this a menu looks for more on the other side. */
const ENOUGH = 260

export interface Side {
  /** Ends where its opener ends, and not: begins where that begins. */
  isAtEnd?: boolean
  opensUp?: boolean
  /** Where the row of its opener begins. What opens up leaves that free, too, if there is room above it. */
  rowTop?: number
}

/** Where a menu stands that hangs at its opener and stays within the frame; all of it in the frame's coordinates. */
export function hang(
  opener: Box,
  frame: Box,
  menu: { width: number; height: number },
  { isAtEnd, opensUp, rowTop = opener.top }: Side = {},
): CSSProperties {
  const roomOver = (top: number) => top - frame.top - GAP - MARGIN
  const top = opensUp && roomOver(rowTop) >= menu.height ? rowTop : opener.top
  const above = roomOver(top)
  const below = frame.bottom - opener.bottom - GAP - MARGIN
  const [wished, other] = opensUp ? [above, below] : [below, above]
  const isUp = wished < Math.min(menu.height, ENOUGH) && other > wished ? !opensUp : opensUp
  const left = (isAtEnd ? opener.right - menu.width : opener.left) - frame.left
  const farthest = frame.right - frame.left - menu.width - MARGIN
  return {
    left: `${Math.max(MARGIN, Math.min(left, farthest))}px`,
    maxHeight: `${isUp ? above : below}px`,
    // It grows away from its opener when more comes into it.
    ...(isUp ? { bottom: `${frame.bottom - top + GAP}px` } : { top: `${opener.bottom - frame.top + GAP}px` }),
  }
}
