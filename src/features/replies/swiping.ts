import { reactive } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { CardTouch, Replies } from './contract'

const RECOGNISED_PX = 15
/** How much more a finger must move to the side than up or down. */
const SIDEWAYS = 1.3
const REPLY_PX = 45
const FARTHEST_PX = 80

/** These move to the side by themselves, or do something when they are touched. */
const ownTouch =
  '.tovin-pre-wrapper, pre, code, table, .table-responsive-container, .overflow-x-auto, canvas, svg, a, button, input'

export function createSwiping(reply: (message: ChatMessage) => void) {
  const userTouchStates: Replies['userTouchStates'] = reactive({})

  function onMsgTouchStart({ id }: ChatMessage, { touches, target }: TouchEvent) {
    delete userTouchStates[id]
    if (touches.length !== 1 || (target instanceof Element && target.closest(ownTouch))) return
    const { clientX: startX, clientY: startY } = touches[0]!
    userTouchStates[id] = { startX, startY, diffX: 0, swiping: false }
  }

  /** The cards leave only up and down to the browser, so that a pull to the side needs no fight for it. */
  function onMsgTouchMove({ id }: ChatMessage, { touches }: TouchEvent) {
    const touch = userTouchStates[id]
    if (!touch || touches.length !== 1) return
    const right = touches[0]!.clientX - touch.startX
    const down = Math.abs(touches[0]!.clientY - touch.startY)
    if (!touch.swiping && right > RECOGNISED_PX && right > SIDEWAYS * down) touch.swiping = true
    else if (!touch.swiping && down > RECOGNISED_PX) delete userTouchStates[id]
    if (touch.swiping) touch.diffX = Math.min(FARTHEST_PX, Math.max(0, right))
  }

  function onMsgTouchEnd(message: ChatMessage) {
    const touch: CardTouch | undefined = userTouchStates[message.id]
    delete userTouchStates[message.id]
    if (!touch?.swiping || touch.diffX < REPLY_PX) return
    reply(message)
    navigator.vibrate?.(25)
  }

  return { userTouchStates, onMsgTouchStart, onMsgTouchMove, onMsgTouchEnd }
}
