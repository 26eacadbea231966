import type { Growth } from './markdown/growingText'

/** Shows HTML that grows at its end, and leaves alone what is finished: selections, pictures, opened lines. */
export function createTextElement(root: HTMLElement) {
  let lastFinished: ChildNode | null = null
  /** How far the reader has moved the block at the end sideways. It is replaced under the finger. */
  let sideways = 0
  root.addEventListener(
    'scroll',
    ({ target }) => {
      if (target instanceof Element && isAtEnd(target)) sideways = target.scrollLeft
    },
    { capture: true, passive: true },
  )
  const isAtEnd = (element: Element) => root.lastElementChild?.contains(element) ?? false

  return {
    replace(html: string) {
      root.innerHTML = html
      lastFinished = null
    },
    grow({ isNew, finished, open }: Growth) {
      if (isNew) lastFinished = null
      while (root.lastChild && root.lastChild !== lastFinished) root.lastChild.remove()
      if (finished) {
        root.insertAdjacentHTML('beforeend', finished)
        lastFinished = root.lastChild
        sideways = 0
      }
      root.insertAdjacentHTML('beforeend', open)
      if (sideways) root.lastElementChild?.querySelector('pre')?.scrollTo({ left: sideways })
    },
  }
}
