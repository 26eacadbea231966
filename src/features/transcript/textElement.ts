import type { Growth } from './markdown/growingText'

/** Style and layout of a block cost more the more blocks stand beside it. */
const BLOCKS_IN_PART = 24

/**
 * Shows HTML that grows at its end, and leaves alone what is finished: selections, pictures, lines that were wrapped.
 * While it grows, its blocks stand in parts, of which only the last one changes.
 */
export function createTextElement(root: HTMLElement) {
  let open: HTMLElement | null = null
  let replacement: string | null = null
  let width = 0
  /** How far the reader has moved the last block sideways. It is replaced under the finger. */
  let sideways = 0
  root.addEventListener(
    'scroll',
    ({ target }) => {
      if (target instanceof Element && open?.contains(target)) sideways = target.scrollLeft
    },
    { capture: true, passive: true },
  )

  function addPart(before: HTMLElement | null): HTMLElement {
    const part = document.createElement('div')
    part.className = 'prose-part'
    root.insertBefore(part, before)
    return part
  }

  function finish(html: string, end: HTMLElement) {
    const last = end.previousElementSibling as HTMLElement | null
    // The space around a rule is shared with what follows it.
    const isFull = !last || (last.childElementCount >= BLOCKS_IN_PART && last.lastElementChild?.tagName !== 'HR')
    if (last && isFull) rest(last)
    const part = isFull ? addPart(end) : last
    markPlace(part)
    part.insertAdjacentHTML('beforeend', html)
    markPlace(end)
    sideways = 0
  }

  /** The browser passes over a finished part while it is out of sight, and remembers how high it is. */
  function rest(part: HTMLElement) {
    part.style.containIntrinsicBlockSize = `auto ${part.getBoundingClientRect().height}px`
    for (const box of part.querySelectorAll('pre, .table-responsive-container'))
      box.classList.toggle('fits', box.scrollWidth <= box.clientWidth)
    part.classList.add('is-resting')
  }

  function wake() {
    for (const part of root.querySelectorAll('.is-resting')) part.classList.remove('is-resting')
  }

  /** Lines break elsewhere: no height holds any longer. */
  function onResize() {
    if (innerWidth !== width) wake()
    width = innerWidth
  }

  return {
    replace(html: string) {
      open = null
      // What looks the same stays, and with it a selection, or the link from which the keyboard has opened something.
      if (html !== replacement) root.innerHTML = replacement = html
    },
    grow(growth: Growth) {
      if (!open) {
        width = innerWidth
        // Before anybody looks where the lines are now.
        addEventListener('resize', onResize, true)
      }
      if (growth.isNew || !open) {
        replacement = null
        root.replaceChildren()
        open = addPart(null)
      }
      if (growth.finished) finish(growth.finished, open)
      open.innerHTML = growth.open
      lastWordsIn(open)?.classList.add('is-writing')
      if (sideways) open.querySelector('pre')?.scrollTo({ left: sideways })
    },
    /** The text is complete. Its parts stay: to take them away would draw all of it again. */
    settle() {
      root.querySelector('.is-writing')?.classList.remove('is-writing')
      removeEventListener('resize', onResize, true)
      wake()
      open = null
    },
  }
}

/** What follows a heading stands close to it, also in another part. */
function markPlace(part: Element) {
  const before = part.previousElementSibling?.lastElementChild
  part.classList.toggle('follows-heading', /^H\d$/.test(before?.tagName ?? ''))
}

const holdsBlocks = /^(?:DIV|UL|OL|LI|BLOCKQUOTE)$/
const isBlock = /^(?:P|H\d|UL|OL|LI|BLOCKQUOTE)$/

/** The paragraph, heading or list item in which the text goes on. */
function lastWordsIn(part: Element): Element | null {
  let element = part
  while (holdsBlocks.test(element.tagName) && isBlock.test(element.lastElementChild?.tagName ?? ''))
    element = element.lastElementChild!
  return element === part ? null : element
}
