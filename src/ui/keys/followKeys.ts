import { onBeforeUnmount, watch, type Ref } from 'vue'
import { keysInUse } from './keysInUse'

/**
 * For a part that opens elsewhere on the page than the button for it: whoever opened it with a key goes on there, and
 * comes back when it closes.
 */
export function followKeys(part: Readonly<Ref<HTMLElement | null>>) {
  let from: Element | null = null

  function goBack() {
    const { activeElement, body } = document
    const isLeft = activeElement === body || part.value?.contains(activeElement)
    if (isLeft && from instanceof HTMLElement && from.isConnected) from.focus()
    from = null
  }

  watch(
    part,
    (now) => {
      if (!now) return goBack()
      if (!keysInUse()) return
      from = document.activeElement
      now.tabIndex = -1
      now.focus({ preventScroll: true })
    },
    { flush: 'post' },
  )
  onBeforeUnmount(goBack)
}
