import type { Workspace } from '@/workspace'
import type { Aligning } from '../promptLock/aligning'
import type { ChatView } from './chatView'
import type { PromptLock } from '../promptLock/promptLock'
import type { Restoring } from '../position/restoring'
import { END, FINGER_MOVE_PX, SCROLL_BAR_PX, STILL_PX } from './thresholds'
import type { Turning } from '../position/turning'
import type { WhoScrolls } from './whoScrolls'

interface Parts {
  view: ChatView
  who: WhoScrolls
  lock: PromptLock
  restoring: Restoring
  aligning: Aligning
  turning: Turning
}

const keysUp = ['ArrowUp', 'PageUp', 'Home']
const keysDown = ['ArrowDown', 'PageDown', 'End', ' ']

/** The reader's own hand on the chat. It ends whatever the page was doing there. */
export function createGestures(
  workspace: Pick<Workspace, 'conversations'>,
  { view, who, lock, restoring, aligning, turning }: Parts,
) {
  let touch: { x: number; y: number } | null = null

  function yieldToReader({ leavesEnd = false, isDownwards = false }) {
    who.endOwnMoves()
    turning.clearOrientationReflowTimers()
    aligning.clearAlignPromptTimers()
    restoring.clearApplySmartScrollTimers()
    who.touchLastDirectUserGestureTime()
    lock.releaseTopPromptLockOnUserScroll()
    const id = workspace.conversations.activeConversationId.value
    // What fits the screen, or stands at its end, does not scroll, which would say that it has been read.
    const cannotMove = !view.range() || (isDownwards && view.isChatNearBottom(STILL_PX))
    if (cannotMove) return void (id && lock.markSeen(id))
    if (leavesEnd || !view.isChatNearBottom(END.afterGesture)) view.setAway(true)
  }

  /** To the side means something else: a reply, or a wide table. */
  function isVertical({ touches }: TouchEvent): boolean {
    if (touches.length !== 1 || !touch) return false
    const down = Math.abs(touches[0]!.clientY - touch.y)
    return down >= FINGER_MOVE_PX && down >= Math.abs(touches[0]!.clientX - touch.x)
  }

  return {
    onUserTouchStartScroll({ touches }: TouchEvent) {
      if (touches.length === 1) touch = { x: touches[0]!.clientX, y: touches[0]!.clientY }
    },
    onUserScrollIntent(event: Event) {
      if ('touches' in event) {
        if (isVertical(event as TouchEvent))
          yieldToReader({ isDownwards: (event as TouchEvent).touches[0]!.clientY < touch!.y })
      } else {
        const { deltaY } = event as WheelEvent
        yieldToReader({ leavesEnd: deltaY < 0, isDownwards: deltaY > 0 })
      }
    },
    onChatContainerMouseDown({ clientX }: MouseEvent) {
      const edge = view.chatContainer.value?.getBoundingClientRect().right
      if (edge !== undefined && edge - clientX <= SCROLL_BAR_PX) yieldToReader({})
    },
    onChatContainerKeyDown({ key }: KeyboardEvent) {
      const isDownwards = keysDown.includes(key)
      if (isDownwards || keysUp.includes(key)) yieldToReader({ isDownwards })
    },
    /** The browser moves the chat to what the Tab key reaches. */
    onChatContainerFocus: () => who.touchLastDirectUserGestureTime(),
  }
}
