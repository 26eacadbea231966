/** A key that is held goes on pressing, also what has only just come under it. Where somebody writes, it goes on writing. */
export function overlookHeldKey(event: KeyboardEvent) {
  if (!event.repeat || !presses(event)) return
  event.preventDefault()
  event.stopPropagation()
}

function presses({ key, target }: KeyboardEvent) {
  const isWriting = target instanceof HTMLTextAreaElement || (target instanceof HTMLElement && target.isContentEditable)
  // A blank that is held scrolls, unless it is on a button.
  const isOnButton = target instanceof Element && target.matches('button, summary, [role="button"]')
  return !isWriting && (key === 'Enter' || (key === ' ' && isOnButton))
}
