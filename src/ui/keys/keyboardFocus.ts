import { overlookHeldKey } from '../unmeantPresses/heldKey'
import { takesFocus } from './takesFocus'
import { stayUnderFinger, undoInFocus } from './typing'

const ROW_GAP = 8
/** No field is among them: on a phone it would bring up the keyboard. */
const buttons = 'a[href], button, summary, [role="button"]'

/**
 * A browser takes a button for visible of which it shows a corner, and leaves a row that scrolls sideways as it is. Here
 * the row follows the keyboard. A press doesn't move it: the button would slip away from under the finger.
 */
function showWholeInRow({ target }: FocusEvent) {
  if (!(target instanceof Element) || !target.matches(':focus-visible')) return
  const row = target.parentElement?.closest('.overflow-x-auto')
  if (!row) return
  const [frame, button] = [row.getBoundingClientRect(), target.getBoundingClientRect()]
  const [before, behind] = [button.left - frame.left - ROW_GAP, button.right - frame.right + ROW_GAP]
  if (before < 0) row.scrollBy({ left: before })
  else if (behind > 0) row.scrollBy({ left: Math.min(before, behind) })
}

/**
 * A button that rests while it works, or goes away with what it has done, loses the focus, and whoever has only a
 * keyboard begins anew at the head of the page. The button gets it back; if it is gone, the next one behind it does.
 */
function keepPlace() {
  let pressed: HTMLElement | null = null
  let next: HTMLElement[] = []
  const changes = new MutationObserver(() => {
    if (document.activeElement !== document.body) return
    if (!pressed?.isConnected) next.find(takesFocus)?.focus()
    else if (takesFocus(pressed)) pressed.focus({ preventScroll: true })
  })

  function remember({ detail }: { detail?: number }) {
    changes.disconnect()
    const { activeElement } = document
    // Only a press with the mouse or a finger is counted.
    if (detail || !(activeElement instanceof HTMLElement) || activeElement === document.body) return
    pressed = activeElement
    const room = pressed.closest('[role="dialog"], section[aria-label]') ?? document.body
    const all = [...room.querySelectorAll<HTMLElement>(buttons)]
    const at = all.indexOf(pressed)
    // Enter in a field presses its form's button. No button stands behind a field that goes away with its form.
    next = at < 0 ? [] : [...all.slice(at + 1), ...all.slice(0, at + 1).toReversed()]
    changes.observe(room, { childList: true, subtree: true, attributeFilter: ['disabled'] })
  }

  function forget({ target }: FocusEvent) {
    if (target === pressed) return
    changes.disconnect()
    pressed = null
    next = []
  }

  document.addEventListener('click', remember, true)
  // With the arrow keys a list chooses without a press, and may rest while that is saved.
  document.addEventListener('change', ({ target }) => target instanceof HTMLSelectElement && remember({}), true)
  document.addEventListener('focusin', forget)
}

/** Helps those who have only a keyboard, wherever they are on the page, and those whose keyboard is on the screen. */
export function guideKeyboard() {
  document.addEventListener('keydown', overlookHeldKey, true)
  document.addEventListener('focusin', showWholeInRow)
  document.addEventListener('mousedown', stayUnderFinger, true)
  document.addEventListener('beforeinput', undoInFocus)
  keepPlace()
}
