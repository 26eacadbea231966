/** Hides a root until the application's framework has compiled it. */
const CLOAK = 'v-cloak'

const hasLayoutBox = (element: Element) => element.getClientRects().length > 0

/** Something of the application is on the screen. */
export function isAppActuallyRendered(): boolean {
  const root = document.getElementById('app')
  if (!root || root.hasAttribute(CLOAK)) return false
  if (document.getElementById('main-workspace')) return true
  if (!root.children.length) return false
  return window.__TOVIN_MOUNTED__ === true || Array.from(root.children).some(hasLayoutBox)
}

export function uncloakApp() {
  document.getElementById('app')?.removeAttribute(CLOAK)
}
