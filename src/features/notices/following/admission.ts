/** One tap may arrive on several roads, and more than once. */
const SAME_TAP_MS = 2500

export interface Tap {
  /** The target as it was handed in. */
  key: string
  conversationId: string | null
  at: number
}

export interface Known {
  /** The conversation that is being opened for a tap right now. */
  opening: string | null
  /** The last tap that was followed. */
  last: Pick<Tap, 'key' | 'at'> | null
  /** The conversation that the owner has before the eyes. */
  onScreen: string | null
}

/** Whether a tap opens its place, is the one that is being followed, or has done what it can. */
export function admit({ key, conversationId, at }: Tap, { opening, last, onScreen }: Known): 'open' | 'join' | 'done' {
  if (opening && opening === conversationId) return 'join'
  const isRepeated = last?.key === key && at - last.at < SAME_TAP_MS
  return isRepeated && conversationId === onScreen ? 'done' : 'open'
}
