/**
 * Some people double-click whatever can be pressed, and mean one press. The second half must not fold away what the first
 * one has unfolded, nor press what has come under the pointer, nor take the focus from the field that has just opened.
 */
let isOverlooked = false

/** What lies under the pointer has changed: the rest of a double click was not meant for it. */
export const overlookSecondHalf = () => void (isOverlooked = true)

function hear(event: MouseEvent) {
  // What opens with the press itself has done so before the click that ends it.
  if (event.detail < 2) return void (isOverlooked &&= event.type !== 'mousedown')
  const folds = event.type === 'click' && (event.target as Element).closest?.('[aria-expanded]')
  if (!isOverlooked && !folds) return
  event.preventDefault()
  event.stopPropagation()
}
for (const part of ['mousedown', 'click', 'dblclick'] as const) globalThis.addEventListener?.(part, hear, true)
