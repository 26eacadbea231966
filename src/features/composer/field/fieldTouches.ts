/** Further than this, a touch is no tap. */
const TAP_PX = 8

interface FieldInUse {
  isInUse: () => boolean
  tappedOutside: () => void
}

/** A tap anywhere else ends the writing, a drag or a scroll does not. */
export function followTouches({ isInUse, tappedOutside }: FieldInUse) {
  let start = { x: 0, y: 0 }
  let hasMoved = false

  function handleGlobalTouchStart({ touches: [touch] }: TouchEvent) {
    if (touch) start = { x: touch.clientX, y: touch.clientY }
    hasMoved = false
  }

  function handleGlobalTouchMove({ touches: [touch] }: TouchEvent) {
    if (touch && Math.max(Math.abs(touch.clientX - start.x), Math.abs(touch.clientY - start.y)) > TAP_PX)
      hasMoved = true
  }

  function handleGlobalTapOutsideInput(event: Event) {
    if (hasMoved) return void (hasMoved = false)
    const { target } = event
    if (!isInUse() || !(target instanceof Element) || !target.isConnected) return
    const isInside = (element: EventTarget) =>
      element instanceof Element && element.matches('#chat-input-wrapper, .attachment-menu-popup')
    if (!event.composedPath().some(isInside)) tappedOutside()
  }

  const isByMouse = (event: MouseEvent) => event instanceof PointerEvent && event.pointerType === 'mouse'
  document.addEventListener('touchstart', handleGlobalTouchStart, { passive: true })
  document.addEventListener('touchmove', handleGlobalTouchMove, { passive: true })
  document.addEventListener('touchend', handleGlobalTapOutsideInput, { passive: true })
  // Before the clicked button acts: it may be the one that leads into the field.
  const handleClick = (event: MouseEvent) => {
    // Where the mouse has selected words in the field and is let go beside it, the click is on what holds both.
    const beganInside = (event.target as Element).querySelector('#chat-input-wrapper') !== null
    if (!beganInside && (!('ontouchstart' in window) || isByMouse(event))) handleGlobalTapOutsideInput(event)
  }
  document.addEventListener('click', handleClick, { capture: true })
}

/** Touches on the field scroll the field, never the page behind it. */
export function createFieldScroll(fieldOf: () => HTMLElement | null) {
  let lastY = 0

  function handleChatTextareaTouchStart({ touches: [touch] }: TouchEvent) {
    if (touch) lastY = touch.clientY
  }

  function handleChatTextareaTouchMove(event: TouchEvent) {
    const field = fieldOf()
    const [touch] = event.touches
    event.stopPropagation()
    if (!field || !touch) return
    const { scrollTop, scrollHeight, clientHeight } = field
    const movesDown = touch.clientY > lastY
    const isAtTop = scrollTop <= 0
    const isAtEnd = scrollHeight - scrollTop - clientHeight <= 2
    const cannotScroll = scrollHeight <= clientHeight + 4
    if (cannotScroll || (isAtTop && movesDown) || (isAtEnd && touch.clientY < lastY)) stay(event)
    lastY = touch.clientY
  }

  function handleChatInputWrapperTouchMove(event: TouchEvent) {
    if (event.target instanceof Node && fieldOf()?.contains(event.target)) return
    stay(event)
    event.stopPropagation()
  }

  return { handleChatTextareaTouchStart, handleChatTextareaTouchMove, handleChatInputWrapperTouchMove }
}

const stay = (event: TouchEvent) => event.cancelable && event.preventDefault()
