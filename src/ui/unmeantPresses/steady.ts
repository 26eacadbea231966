import type { Directive } from 'vue'

/** Whoever presses has seen what stood there a moment ago. What has come or moved since then was not meant. */
const SEEN_AFTER_MS = 400
/** Less than this is a rounding or a glow, and no other control lies under the finger. */
const MOVED_BY_PX = 8
const CONTROLS = 'button, a, input, select, summary, [role="button"]'
/** What may move controls without adding or taking away an element. */
const MOVING_ATTRIBUTES = ['class', 'style', 'hidden', 'open', 'disabled']
const MOVING_EVENTS = ['input', 'load', 'transitionend', 'animationend']

interface Place {
  left: number
  top: number
}

/**
 * For a list in which things are decided: `<ul v-steady>`. Where a decision takes its entry or its button away, the next
 * one moves under the finger; a second tap or a quick one then decides nothing. Nor does it where the pressed button was
 * shut for its work and has just opened again. It belongs on the element that stays while the entries change. Where one
 * entry after another is shown in the same place, its value names the one on show: `v-steady="entry.id"`. Where the whole
 * list takes the place of what led there, `v-steady.fresh` counts all of it as new at first.
 */
export const vSteady: Directive<HTMLElement, unknown, 'fresh'> = {
  mounted(list, { modifiers }) {
    watches.set(list, watchPlaces(list, modifiers.fresh))
  },
  updated(list, { value, oldValue }) {
    if (value !== oldValue) watches.get(list)?.forget()
  },
  unmounted(list) {
    watches.get(list)?.end()
  },
}

const watches = new WeakMap<HTMLElement, ReturnType<typeof watchPlaces>>()

function watchPlaces(list: HTMLElement, isFresh = false) {
  let places = new Map<Element, Place & { since: number }>()
  let frame = 0
  let pressed: Element | null = null
  let hasChanged = false
  const panel = list.closest<HTMLElement>('[aria-modal] > *')
  let stood = placeInWindow(panel)

  function look(isSeen = false) {
    // Measuring lays the page out, which may take a while: until then nobody has seen anything.
    list.getBoundingClientRect()
    // A panel on the window's lower edge sinks when it gets shorter, with all that is in it.
    const stands = placeInWindow(panel)
    if (hasChanged && hasMoved(stood, stands)) places.clear()
    hasChanged = false
    stood = stands
    const since = isSeen ? -Infinity : performance.now()
    const seen: typeof places = new Map()
    for (const control of list.querySelectorAll(CONTROLS)) {
      const { left, top } = placeWithin(list, control)
      const before = places.get(control)
      seen.set(control, before && !hasMoved(before, { left, top }) ? before : { left, top, since })
    }
    places = seen
  }

  const lookSoon = () => {
    hasChanged = true
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(() => look())
  }

  function overlookUnseen(event: MouseEvent) {
    const control = event.target instanceof Element && event.target.closest(CONTROLS)
    if (!control || !list.contains(control) || isEnterInField(event, control)) return
    look()
    // On a busy page a press has waited: it counts from when the finger was there.
    if (event.timeStamp - places.get(control)!.since < SEEN_AFTER_MS) overlook(event)
    else pressed = control
  }

  function hear(changes: MutationRecord[]) {
    const isShutOrOpened = changes.some(
      ({ attributeName, target }) => attributeName === 'disabled' && target === pressed,
    )
    if (isShutOrOpened) places.delete(pressed!)
    lookSoon()
  }

  // In a layer, what stands there from the beginning has been seen: the layer takes care of its own second tap.
  look(!isFresh)
  const changes = new MutationObserver(hear)
  changes.observe(list, { childList: true, characterData: true, attributeFilter: MOVING_ATTRIBUTES, subtree: true })
  const sizes = new ResizeObserver(lookSoon)
  sizes.observe(list)
  for (const moving of MOVING_EVENTS) list.addEventListener(moving, lookSoon, true)
  list.addEventListener('click', overlookUnseen, true)

  return {
    /** Another entry has taken the place: nothing in it has been seen. */
    forget() {
      places.clear()
      look()
    },
    end() {
      cancelAnimationFrame(frame)
      changes.disconnect()
      sizes.disconnect()
    },
  }
}

/** Enter in a field presses its form's button by itself, wherever that has moved: who writes looks at the field. */
function isEnterInField({ detail }: MouseEvent, control: Element) {
  const { activeElement } = document
  const hasField = activeElement instanceof HTMLInputElement && control instanceof HTMLButtonElement
  return detail === 0 && hasField && control.form !== null && control.form === activeElement.form
}

/** Scrolling moves nothing, neither that of the list nor that of columns inside it. */
function placeWithin(list: Element, control: Element) {
  const [frame, box] = [list.getBoundingClientRect(), control.getBoundingClientRect()]
  const place = { left: box.left - frame.left, top: box.top - frame.top }
  for (let around = control.parentElement; around; around = around === list ? null : around.parentElement) {
    place.left += around.scrollLeft
    place.top += around.scrollTop
  }
  return place
}

const hasMoved = (from: Place, to: Place) =>
  Math.abs(from.left - to.left) >= MOVED_BY_PX || Math.abs(from.top - to.top) >= MOVED_BY_PX

/** Whatever is scrolled, and while it still rises. */
const placeInWindow = (panel: HTMLElement | null): Place => ({
  left: panel?.offsetLeft ?? 0,
  top: panel?.offsetTop ?? 0,
})

function overlook(event: Event) {
  event.preventDefault()
  event.stopPropagation()
}
