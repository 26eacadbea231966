import type { Ref } from 'vue'
import type { Layer } from '@/ui/layers/layer'

/** Something on the page itself that going back ends, once nothing lies over the page. */
export interface BackStep {
  isOpen: () => boolean
  close: () => void
  /** The Android shell hands the back key to the page while this is open. */
  claimsBackKey?: boolean
  /** Its entry in the page's history: the browser's back step ends it, too, before it leaves the page. */
  historyMark?: string
  /** It ends before anything that lies over the page. */
  comesBeforeLayers?: boolean
}

/**
 * What lies over the page, in which order, and what going back closes. This is the only writer of history entries.
 *
 * Dialogs and panels from `ui/` take part by themselves, other components through `useLayer` from `ui/layers`. A layer
 * that has no component of its own is added when the page starts.
 */
export interface Overlays {
  /** From now on the layer is closed in its turn. Ends with the component or scope that adds it. */
  addLayer(layer: Layer): Readonly<Ref<number>>
  /** A window lies over the page. Menus, and lists that slide over it, are none. */
  isPageCovered(): boolean
  /** Closes the one thing that lies on top, or takes the first back step that applies; false when there was none. */
  handleBackNavigation(): boolean
  /** Closes the layer that lies on top; false when none is open. */
  closeTopLayer(event?: Event): boolean
  /** Closes all that lies over the page: what was asked for lies below. */
  clearPage(): Promise<void>
  /** Tells the Android shell whether the page wants the back key now. Runs by itself whenever that changes. */
  syncNativeBackIntercept(): void
  /** Listens for the back key and the browser's back step. The steps come in the order in which they are tried. */
  startBackNavigation(steps: BackStep[]): void
}
