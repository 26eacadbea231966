import { nextTick, watch, type Ref } from 'vue'

const focusable = 'a[href], button:not(:disabled), input:not(:disabled), select, textarea, [tabindex="0"]'

const hasMouse = () => matchMedia('(pointer: fine)').matches

/**
 * Keeps the keyboard inside a layer while it is open, and gives the focus back when it closes. A field or
 * button gets the focus by itself only when it is marked with `data-first`, and never on a phone: a field would bring up
 * the keyboard.
 */
export function useModalFocus(layer: Readonly<Ref<HTMLElement | null>>, isOpen: () => boolean) {
  let focusedBefore: Element | null = null
  watch(
    isOpen,
    async (open) => {
      if (open) {
        focusedBefore = document.activeElement
        await nextTick()
        const first = hasMouse() ? layer.value?.querySelector<HTMLElement>('[data-first]') : null
        if (first instanceof HTMLInputElement) first.select()
        else (first ?? layer.value)?.focus({ preventScroll: true })
      } else if (focusedBefore instanceof HTMLElement && focusedBefore.isConnected) {
        focusedBefore.focus({ preventScroll: true })
      }
    },
    { immediate: true },
  )

  /** For the layer's `keydown.tab`. */
  return function keepFocusInside(event: KeyboardEvent) {
    const targets = [...(layer.value?.querySelectorAll<HTMLElement>(focusable) ?? [])].filter((t) => t.offsetParent)
    const end = event.shiftKey ? targets[0] : targets.at(-1)
    if (document.activeElement !== end && document.activeElement !== layer.value) return
    event.preventDefault()
    const next = event.shiftKey ? targets.at(-1) : targets[0]
    next?.focus()
  }
}
