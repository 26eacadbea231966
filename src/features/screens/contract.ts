import type { ComputedRef, Ref } from 'vue'
import type { mainScreens, ScreenId } from './mainScreens'
import type { TopNavigation } from './topNavigation'

/** The eight main screens, which of them is shown, and the strip in the header that leads to them. */
export interface Screens extends TopNavigation {
  mainScreens: typeof mainScreens
  /** Writing it moves the carousel and nothing else; `switchMainScreen` is the way to go somewhere. */
  activeMainScreen: Ref<ScreenId>
  activeScreenIndex: ComputedRef<number>
  /** The chat is on show, and somebody may be looking at it. */
  isChatInSight(): boolean
  /** Shows a screen, remembers it for the next start and loads what it needs. */
  switchMainScreen(id: string): void
  /** Posts a message to the framed company map, while there is one. */
  tellFloorMap(message: { type: string; [field: string]: unknown }): void

  showProfileMenu: Ref<boolean>
  toggleProfileMenu(): void
}
