import type { ScrollState } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { ChatView } from '../scrolling/chatView'
import { createPasses } from '../scrolling/passes'
import type { Restoring } from './restoring'
import type { SavedPositions } from './savedPositions'
import { OWN_MOVE, PASSES, TURNED_MS, TURNED_PX } from '../scrolling/thresholds'
import type { WhoScrolls } from '../scrolling/whoScrolls'

export type Turning = ReturnType<typeof createTurning>

interface Parts {
  view: ChatView
  who: WhoScrolls
  positions: SavedPositions
  restoring: Restoring
  turned: { isTurning: boolean }
}

/** The device was turned, or the window got another width: all lines break anew, and the place in the text stays. */
export function createTurning(
  workspace: Pick<Workspace, 'conversations'>,
  { view, who, positions, restoring, turned }: Parts,
) {
  const passes = createPasses()
  const openId = () => workspace.conversations.activeConversationId.value
  let width = 0

  const noteSize = () => (width = window.innerWidth)
  const hasTurned = () => width > 0 && Math.abs(window.innerWidth - width) > TURNED_PX

  function handleViewportOrientationReflow() {
    noteSize()
    const state = positions.getSavedScrollAnchorForActiveConv() ?? endOfChat()
    if (!state || !view.chatContainer.value) return
    const realign = () => restoring.realignToScrollAnchorImmediate(state)
    turned.isTurning = true
    who.markProgrammaticScroll(OWN_MOVE.turn)
    realign()
    // An answer that has grown since then has its lines at another share of its card.
    const realignIfMoved = () => view.isWhereItWasPut() || realign()
    passes.begin(realignIfMoved, PASSES.turn, {
      after: TURNED_MS,
      run() {
        realignIfMoved()
        turned.isTurning = false
      },
    })
  }

  /** A conversation that opened at its end has no saved position yet. */
  function endOfChat(): ScrollState | null {
    const id = openId()
    return id && !view.chatUserScrolledUp.value ? { conv_id: id, is_near_bottom: true } : null
  }

  function clearOrientationReflowTimers() {
    passes.cancel()
    turned.isTurning = false
  }

  function followSize() {
    noteSize()
    const realignIfTurned = () => hasTurned() && handleViewportOrientationReflow()
    window.addEventListener('orientationchange', handleViewportOrientationReflow)
    screen.orientation?.addEventListener('change', handleViewportOrientationReflow)
    window.addEventListener('app-viewport-resize', realignIfTurned)
    window.addEventListener('resize', () => realignIfTurned() || noteSize())
  }

  return { hasTurned, handleViewportOrientationReflow, clearOrientationReflowTimers, followSize }
}
