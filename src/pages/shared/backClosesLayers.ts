import { nextTick, onScopeDispose, ref, watch, type App } from 'vue'
import { addLayerKey, type Layer } from '@/ui/layers/layer'
import { closeInFrame, layersInFrame } from '@/ui/layers/framedLayers'

const isOurEntry = () => Boolean(history.state?.liesOver)

/** Whose the steps back are: it hears when a layer has opened, and when one has closed. */
interface Steps {
  opened(): void
  closed(): void
}

/** On a page of its own, a step back closes what lies on top, and does not leave the page. */
export function backClosesLayers(app: App) {
  const open: Layer[] = []
  const steps = window.parent === window ? ownSteps(open) : stepsOfPageAround(open)

  app.provide(addLayerKey, (layer) => {
    const forget = () => {
      const place = open.indexOf(layer)
      if (place < 0) return
      open.splice(place, 1)
      steps.closed()
    }
    if (layer.isOpen()) open.push(layer)
    watch(layer.isOpen, (isOpen) => {
      if (!isOpen) return forget()
      open.push(layer)
      steps.opened()
    })
    onScopeDispose(forget, true)
    return ref(layer.level)
  })
}

/** All that is open shares one entry of the history. What the page begins with has none. */
function ownSteps(open: readonly Layer[]): Steps {
  /** We have taken a step back ourselves, and it has not arrived yet. */
  let isStepping = false

  function keepEntry() {
    if (!isStepping && !isOurEntry()) history.pushState({ liesOver: true }, '')
  }
  function leaveEntry() {
    if (isStepping || open.length || !isOurEntry()) return
    isStepping = true
    history.back()
  }

  async function onPopState() {
    const wasOwnStep = isStepping
    isStepping = false
    const top = wasOwnStep || isOurEntry() ? undefined : open.at(-1)
    top?.close()
    await nextTick()
    // What does not let itself be closed must not hold anybody here.
    if (open.length && open.at(-1) !== top) keepEntry()
    else leaveEntry()
  }

  addEventListener('popstate', () => void onPopState())
  // After a reload, nothing may lie here any more.
  void nextTick(leaveEntry)
  return { opened: keepEntry, closed: leaveEntry }
}

/** In a frame, the steps are those of the page around it, which has to know that something lies over this one. */
function stepsOfPageAround(open: readonly Layer[]): Steps {
  const tell = () => window.frameElement?.dispatchEvent(new CustomEvent(layersInFrame, { detail: open.length > 0 }))
  addEventListener(closeInFrame, (event) => open.at(-1)?.close((event as CustomEvent<Event | undefined>).detail))
  return { opened: tell, closed: tell }
}
