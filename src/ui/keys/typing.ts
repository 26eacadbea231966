/**
 * A phone's keyboard underlines the last word until its field is left, and then the browser brings that word back into
 * view: a button further down would slip away from under the finger, and not be pressed.
 */
export function stayUnderFinger({ target }: MouseEvent) {
  const tops = new Map<Element, number>()
  for (let around = target as Element | null; around; around = around.parentElement) tops.set(around, around.scrollTop)
  const stay = () => tops.forEach((top, around) => (around.scrollTop = top))
  // The press itself leaves the field.
  document.addEventListener('compositionend', stay, true)
  setTimeout(() => document.removeEventListener('compositionend', stay, true))
}

/**
 * A browser takes back what was typed last anywhere on the page: whoever had undone all in a search went on in the prompt,
 * which stood unseen on another screen. Within a form he sees what he takes back.
 */
export function undoInFocus(event: InputEvent) {
  const { inputType, target } = event
  const { activeElement } = document
  const form = activeElement?.closest('form, [role="dialog"]')
  if (inputType.startsWith('history') && target !== activeElement && !form?.contains(target as Node))
    event.preventDefault()
}
