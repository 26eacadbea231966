import type { Growth } from './markdown/growingText'

/** Style and layout of a block cost more the more blocks stand beside it. */
const BLOCKS_IN_PART = 24

/**
 * Shows HTML that grows at its end, and leaves alone what is finished: selections, pictures, lines that were wrapped.
 * While it grows, its blocks stand in parts, of which only the last one changes.
 */
export function createTextElement(root: HTMLElement) {
  let open: HTMLElement | null = null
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
    const last = end.previousElementSibling
    const isFull = !last || last.childElementCount >= BLOCKS_IN_PART
    const part = isFull ? addPart(end) : last
    markPlace(part)
    part.insertAdjacentHTML('beforeend', html)
    markPlace(end)
    sideways = 0
  }

  return {
    replace(html: string) {
      open = null
      root.innerHTML = html
    },
    grow(growth: Growth) {
      if (growth.isNew || !open) {
        root.replaceChildren()
        open = addPart(null)
      }
      if (growth.finished) finish(growth.finished, open)
      open.innerHTML = growth.open
      lastWordsIn(open)?.classList.add('is-writing')
      if (sideways) open.querySelector('pre')?.scrollTo({ left: sideways })
    },
    /** The text is complete: its blocks stand side by side like those of any other. */
    settle() {
      root.querySelector('.is-writing')?.classList.remove('is-writing')
      if (open) root.replaceChildren(...[...root.children].flatMap((part) => [...part.childNodes]))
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
