import type { ScreenId } from '../screens/mainScreens'

/** What the notice lies on. Each kind of screen keeps one place free for it. */
export interface Beneath {
  screen: ScreenId
  /** The composer stands on the screen of the contacts. */
  hasDock: boolean
  /** A window, a panel or a question lies over the page. */
  isCovered: boolean
}

export type Place = 'over-chat' | 'over-dock' | 'on-screen' | 'on-window'

export function placeOn({ screen, hasDock, isCovered }: Beneath): Place {
  if (isCovered) return 'on-window'
  if (screen === 'chat') return 'over-chat'
  return hasDock ? 'over-dock' : 'on-screen'
}
