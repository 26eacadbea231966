import { nextTick, onScopeDispose, watch, type Ref } from 'vue'
import { takesFocus } from './takesFocus'

type Layer = Readonly<Ref<HTMLElement | null>>

const mayTakeFocus =
  'a[href], button, input, select, textarea, summary, iframe, [controls], [contenteditable], [tabindex]'

/** What the Tab key reaches, in its order. */
const targetsIn = (layer: Layer) =>
  [...(layer.value?.querySelectorAll<HTMLElement>(mayTakeFocus) ?? [])].filter(takesFocus)

const hasMouse = () => matchMedia('(pointer: fine)').matches

/** The last one lies on top. Each knows where the focus came from, and where it came from before. */
const open: { layer: Layer; from: HTMLElement[] }[] = []

/**
 * Keeps the keyboard inside a layer while it is open, and gives the focus back when it closes. A field or
 * button gets the focus by itself only when it is marked with `data-first`, and never on a phone: a field would bring up
 * the keyboard.
 */
export function useModalFocus(layer: Layer, isOpen: () => boolean) {
  let place = 0

  watch(
    isOpen,
    async (opens) => {
      if (!opens) return giveFocusBack()
      const { activeElement } = document
      const from = activeElement instanceof HTMLElement && activeElement !== document.body ? [activeElement] : []
      open.push({ layer, from: [...from, ...(open.at(-1)?.from ?? [])] })
      document.addEventListener('keydown', comeBack)
      document.addEventListener('focusin', comeBackFromFrame)
      await nextTick()
      layer.value?.addEventListener('focusin', keepPlace)
      const first = hasMouse() ? layer.value?.querySelector<HTMLElement>('[data-first]') : null
      if (first instanceof HTMLInputElement) first.select()
      else (first ?? layer.value)?.focus({ preventScroll: true })
    },
    { immediate: true },
  )
  onScopeDispose(leave)

  function leave() {
    document.removeEventListener('keydown', comeBack)
    document.removeEventListener('focusin', comeBackFromFrame)
    const at = open.findIndex((one) => one.layer === layer)
    return at < 0 ? [] : open.splice(at, 1)[0]!.from
  }

  function giveFocusBack() {
    const from = leave()
    const { activeElement } = document
    // Whoever closed it may have led the focus to where it belongs now.
    if (activeElement !== document.body && !layer.value?.contains(activeElement)) return
    from.some((element) => {
      element.focus({ preventScroll: true })
      return document.activeElement === element
    })
  }

  const keepPlace = ({ target }: FocusEvent) => (place = targetsIn(layer).indexOf(target as HTMLElement))

  /** The button that had the focus is gone or at rest. The browser would go on behind the layer. */
  function comeBack(event: KeyboardEvent) {
    if (event.key !== 'Tab' || document.activeElement !== document.body || open.at(-1)?.layer !== layer) return
    event.preventDefault()
    const targets = targetsIn(layer)
    targets[Math.min(Math.max(place, 0), targets.length - 1)]?.focus()
  }

  /** The keys that are pressed in a framed page are not heard here: at its end the browser goes on behind the layer. */
  function comeBackFromFrame({ target }: FocusEvent) {
    const element = layer.value
    if (open.at(-1)?.layer !== layer || !element?.querySelector('iframe') || !(target instanceof Element)) return
    if (!element.contains(target) && !target.closest('[role="status"]')) element.focus({ preventScroll: true })
  }

  /** For the layer's `keydown.tab`. */
  return function keepFocusInside(event: KeyboardEvent) {
    const targets = targetsIn(layer)
    const end = event.shiftKey ? targets[0] : targets.at(-1)
    if (document.activeElement !== end && document.activeElement !== layer.value) return
    event.preventDefault()
    const next = event.shiftKey ? targets.at(-1) : targets[0]
    next?.focus()
  }
}
