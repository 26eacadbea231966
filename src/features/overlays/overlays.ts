import { nextTick, onScopeDispose, readonly, ref, shallowRef, watch, watchEffect } from 'vue'
import { shell } from '@/platform/shell'
import type { Layer } from '@/ui/layers/layer'
import type { BackStep, Overlays } from './contract'
import { createHistoryMarks } from './historyMarks'

interface OpenLayer {
  layer: Layer
  zIndex: number
}

const MOST_STEPS = 9

export function createTovinOverlaysModule(): Overlays {
  /** The last one lies on top. */
  const openLayers = shallowRef<OpenLayer[]>([])
  let backSteps: BackStep[] = []
  const marks = createHistoryMarks({
    openMarks,
    goneBack: () =>
      void (
        closeTopLayer() ||
        markedSteps()
          .find(({ isOpen }) => isOpen())
          ?.close()
      ),
  })
  const markedSteps = () => backSteps.filter(({ historyMark }) => historyMark)

  /** Each open layer has an entry in the history: a step back closes it, and does not leave the page. */
  function openMarks() {
    let unnamed = 0
    return [
      ...markedSteps().flatMap(({ isOpen, historyMark }) => (isOpen() ? historyMark! : [])),
      ...openLayers.value.map(({ layer }) => layer.historyMark ?? `layer-${++unnamed}`),
    ]
  }

  function addLayer(layer: Layer) {
    const zIndex = ref(layer.level)
    const remove = () => {
      openLayers.value = openLayers.value.filter((open) => open.layer !== layer)
      marks.leaveClosed()
    }
    const putOnTop = () => {
      zIndex.value = Math.max(layer.level, (openLayers.value.at(-1)?.zIndex ?? 0) + 1)
      openLayers.value = [...openLayers.value, { layer, zIndex: zIndex.value }]
      marks.opened(openMarks().at(-1)!)
    }
    // At once, because the order counts in which layers open within one tick.
    watch(layer.isOpen, (isOpen, wasOpen) => (isOpen ? putOnTop() : wasOpen && remove()), {
      immediate: true,
      flush: 'sync',
    })
    onScopeDispose(remove, true)
    return readonly(zIndex)
  }

  /** What comes before the layers keeps everything else from being closed, whichever way one goes back. */
  const firstStep = () => backSteps.find(({ comesBeforeLayers, isOpen }) => comesBeforeLayers && isOpen())

  function closeTopLayer(event?: Event) {
    const first = firstStep()
    if (first) {
      first.close()
      return true
    }
    const top = openLayers.value.at(-1)
    top?.layer.close(event)
    return top !== undefined
  }

  const isPageCovered = () => openLayers.value.some(({ layer }) => layer.level > 0)

  async function clearPage() {
    // Some take a step back inside themselves before they close.
    for (const { layer } of openLayers.value.toReversed())
      for (let step = 0; step < MOST_STEPS && layer.isOpen(); step++) {
        layer.close()
        await nextTick()
      }
  }

  function handleBackNavigation() {
    if (closeTopLayer()) return true
    const step = backSteps.find(({ isOpen }) => isOpen())
    step?.close()
    return step !== undefined
  }

  function syncNativeBackIntercept() {
    const first = firstStep()
    const isWanted = first
      ? Boolean(first.claimsBackKey)
      : openLayers.value.some(({ layer }) => !layer.leavesBackKey) ||
        backSteps.some(({ claimsBackKey, isOpen }) => claimsBackKey && isOpen())
    shell.call('setBackIntercept', [isWanted])
  }

  function startBackNavigation(steps: BackStep[]) {
    backSteps = steps
    window.syncNativeBackIntercept = syncNativeBackIntercept
    window.onNativeBackPressed = handleBackNavigation
    window.addEventListener('popstate', marks.onPopState)
    window.addEventListener('beforeunload', marks.onBeforeUnload)
    document.addEventListener('backbutton', (event) => {
      if (handleBackNavigation()) event.preventDefault()
    })
    watchEffect(syncNativeBackIntercept, { flush: 'post' })
    for (const { isOpen, historyMark } of markedSteps())
      watch(isOpen, (isNow) => (isNow ? marks.opened(historyMark!) : marks.leaveClosed()), {
        immediate: true,
        flush: 'sync',
      })
  }

  return {
    addLayer,
    isPageCovered,
    handleBackNavigation,
    closeTopLayer,
    clearPage,
    syncNativeBackIntercept,
    startBackNavigation,
  }
}
