import type { Ref } from 'vue'

/**
 * Keeps the page pinned to the visible part of a phone's screen. The style variable `--app-height` holds the usable
 * height, and the root element carries the class `keyboard-open` while the keyboard is up.
 */
export interface Viewport {
  isKeyboardOpen: Ref<boolean>
  /** Begins to follow the screen; runs once, before the application mounts. */
  startViewport(): void
  /** Gives the page its full height back without waiting for the keyboard to go. */
  dropKeyboard(): void
  /** Puts everything back in place that must not scroll. */
  resetAllScrolls(): void
}
