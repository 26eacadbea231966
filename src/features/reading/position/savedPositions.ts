import { localStore } from '@/platform/storage'
import type { ScrollState } from '@/wire/conversations'

export type SavedPositions = ReturnType<typeof createSavedPositions>

const nothingUnseen = {
  has_unseen_responses: false,
  lock_prompt_on_open: false,
  first_unseen_prompt_text: null,
  first_ongoing_msg_id: null,
  first_ongoing_prompt_text: null,
}

const keyOf = (conversationId: string) => `tovin_scroll_${conversationId}`

/** Where the reader left each conversation. Whoever asks gets a copy. */
export function createSavedPositions(openId: () => string | null) {
  const savedScrollAnchorsByConv = new Map<string, ScrollState>()

  function remember(state: ScrollState) {
    savedScrollAnchorsByConv.set(state.conv_id, { ...state })
  }

  function getSavedScrollAnchorForActiveConv(conversationId = openId()): ScrollState | null {
    if (!conversationId) return null
    const known = savedScrollAnchorsByConv.get(conversationId) ?? stored(conversationId)
    if (known) remember(known)
    return known && { ...known }
  }

  /** The newer of what this page and the device remember. */
  function lastPositionIn(conversationId: string): ScrollState | null {
    const remembered = getSavedScrollAnchorForActiveConv(conversationId)
    const kept = localStore.readJson<ScrollState | number>(keyOf(conversationId))
    if (typeof kept === 'number')
      return (
        remembered ?? { conv_id: conversationId, scroll_top: Math.trunc(kept), is_near_bottom: false, timestamp: 0 }
      )
    if (!kept || typeof kept !== 'object') return remembered
    return !remembered || (kept.timestamp ?? 0) >= (remembered.timestamp ?? 0) ? kept : remembered
  }

  return {
    getSavedScrollAnchorForActiveConv,
    lastPositionIn,
    remember,
    /** Also over the next start of the page. */
    store(state: ScrollState) {
      remember(state)
      localStore.writeJson(keyOf(state.conv_id), state)
    },
    /** The answers of the conversation have been seen; the next save says so. */
    forgetUnseen(conversationId: string) {
      const known = savedScrollAnchorsByConv.get(conversationId)
      if (known) remember({ ...known, ...nothingUnseen })
    },
  }
}

function stored(conversationId: string): ScrollState | null {
  const state = localStore.readJson<Partial<ScrollState>>(keyOf(conversationId))
  const isRecord = state && typeof state === 'object' && !Array.isArray(state)
  return isRecord && (state.conv_id ?? conversationId) === conversationId ? { ...state, conv_id: conversationId } : null
}
