/**
 * A tap arrives twice: as a press, which acts at once, and as the click that follows when the finger leaves. Wrap a
 * control's handler with it, and the click of a press is passed over, however long the press lasted.
 */
export function actOnPress(act: () => void) {
  let isPressed = false
  return (event?: Event) => {
    if (event?.cancelable) event.preventDefault()
    event?.stopPropagation()
    // Keyboards and assistive tools click without a press; such a click has no detail.
    const isEcho = isPressed && event?.type === 'click' && (event as MouseEvent).detail > 0
    isPressed = event?.type === 'mousedown'
    if (!isEcho) act()
  }
}
