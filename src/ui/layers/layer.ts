import { inject, ref, watch, type InjectionKey, type Ref } from 'vue'
import { overlookSecondHalf } from '../unmeantPresses/secondHalf'

/** Something that lies over the page until it is closed. */
export interface Layer {
  isOpen: () => boolean
  /**
   * Called when the owner goes back or presses Escape, which comes along then. May also take one step back inside the
   * layer and leave it open.
   */
  close: (event?: Event) => void
  /** The z-index at which it lies. It rises where something higher is open already: what opens later lies on top. */
  level: number
  /** `#mark` in the address while it is open. Without one, its entry in the page's history has a number. */
  historyMark?: string
  /** While nothing else is open, the Android back key stays with the shell. */
  leavesBackKey?: boolean
}

export const addLayerKey: InjectionKey<(layer: Layer) => Readonly<Ref<number>>> = Symbol('layers')

/**
 * For a component that covers the page. The back key, the browser's back step and Escape then close it in its turn.
 * Answers the z-index to lie at. `LayerFrame`, and so every dialog and panel, does this by itself.
 */
export function useLayer(layer: Layer): Readonly<Ref<number>> {
  const changed = (isOpen: boolean, wasOpen = false) => isOpen !== wasOpen && overlookSecondHalf()
  watch(layer.isOpen, changed, { immediate: true })
  return inject(addLayerKey, () => ref(layer.level), false)(layer)
}
