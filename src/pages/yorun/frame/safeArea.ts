const sides = ['top', 'right', 'bottom', 'left']

/**
 * Keeps the app clear of the display's cut-outs and bars. A shell that knows better says so with a flag and variables
 * of its own; the larger of both counts then. The values stay expressions, so that they follow later changes.
 */
export function applySafeAreaInsets() {
  const hasOwn = window.__TOVIN_NATIVE_SAFE_INSETS__ === true
  for (const side of sides) {
    const ofSystem = `env(safe-area-inset-${side}, 0px)`
    const value = hasOwn ? `max(${ofSystem}, var(--native-safe-${side}, 0px))` : ofSystem
    document.documentElement.style.setProperty(`--safe-${side}`, value)
  }
}
