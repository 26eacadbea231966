import { nextTick, onScopeDispose, ref, watch, type App } from 'vue'
import { addLayerKey, type Layer } from '@/ui/layers/layer'

const isOurEntry = () => Boolean(history.state?.liesOver)

/**
 * On a page of its own, a step back closes what lies on top and does not leave the page. All that is open shares one
 * entry of the history. What the page begins with has none, and in a frame the steps are those of the page around it.
 */
export function backClosesLayers(app: App) {
  if (window.parent !== window) return
  const open: Layer[] = []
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

  app.provide(addLayerKey, (layer) => {
    const forget = () => {
      const place = open.indexOf(layer)
      if (place < 0) return
      open.splice(place, 1)
      leaveEntry()
    }
    if (layer.isOpen()) open.push(layer)
    watch(layer.isOpen, (isOpen) => {
      if (!isOpen) return forget()
      open.push(layer)
      keepEntry()
    })
    onScopeDispose(forget, true)
    return ref(layer.level)
  })
  addEventListener('popstate', () => void onPopState())
  // After a reload, nothing may lie here any more.
  void nextTick(leaveEntry)
}
