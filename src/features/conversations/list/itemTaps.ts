import type { Conversation } from '@/wire/conversations'

const STILL_WITHIN_PX = 24
const SHORTER_THAN_MS = 600
const CLICK_FOLLOWS_WITHIN_MS = 400
const STILL_MOVING_MS = 100

const isOnAction = (event: Event) => event.target instanceof Element && event.target.closest('[data-action]') !== null

export type ItemTaps = ReturnType<typeof itemTaps>

/**
 * Opens an item of the list at the touch, without waiting for the click that follows it. Scrolling the list, or resting
 * a finger on it, opens nothing. What counts is when it was done, not when a busy phone comes to hear of it.
 */
export function itemTaps(open: (conversation: Conversation) => void) {
  let start = { x: 0, y: 0, at: 0 }
  let openedAt = -Infinity
  let scrolledAt = -Infinity

  return {
    /** Whoever stops the running list, or moves it a little, opens nothing. If it was a tap all the same, a click follows. */
    onScroll: ({ timeStamp }: Event) => void (scrolledAt = timeStamp),
    onTouchStart({ touches, timeStamp }: TouchEvent) {
      const [touch] = touches
      if (touch) start = { x: touch.clientX, y: touch.clientY, at: timeStamp }
    },
    onTouchEnd(conversation: Conversation, event: TouchEvent) {
      const [touch] = event.changedTouches
      if (!touch || isOnAction(event) || scrolledAt > start.at - STILL_MOVING_MS) return
      const moved = Math.max(Math.abs(touch.clientX - start.x), Math.abs(touch.clientY - start.y))
      if (moved >= STILL_WITHIN_PX || event.timeStamp - start.at >= SHORTER_THAN_MS) return
      openedAt = event.timeStamp
      open(conversation)
    },
    onClick(conversation: Conversation, event: MouseEvent) {
      if (!isOnAction(event) && event.timeStamp - openedAt >= CLICK_FOLLOWS_WITHIN_MS) open(conversation)
    },
  }
}
