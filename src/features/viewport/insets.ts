import { shell } from '@/platform/shell'

const IN_SHELL = /TovinNative|; *wv\)/i
/** The least that the shell's status bar and its navigation bar cover. */
const LEAST = { top: 38, bottom: 48 }

const root = () => document.documentElement
const positive = (value: unknown) => (typeof value === 'number' && value > 0 ? value : 0)

/** What the phone's bars cover of the page, as the Android shell tells it. */
export function createInsets() {
  let bottom = 0

  function apply() {
    if (!shell.isPresent() && !window.__TOVIN_NATIVE_SAFE_INSETS__ && !IN_SHELL.test(navigator.userAgent)) return
    root().classList.add('native-safe-insets')
    bottom = LEAST.bottom
    const insets = read()
    if (!insets) return
    bottom = Math.max(positive(insets.bottom), LEAST.bottom)
    write('--native-safe-top', Math.max(positive(insets.top), LEAST.top))
    write('--native-safe-left', positive(insets.left))
    write('--native-safe-right', positive(insets.right))
    if (!root().classList.contains('keyboard-open')) write('--native-safe-bottom', bottom)
  }

  /** The keyboard covers the bar at the bottom: nothing needs to keep clear of it. */
  function coverBottom() {
    root().style.setProperty('--native-safe-bottom', '0px')
    root().style.setProperty('--safe-bottom', '0px')
  }

  function uncoverBottom() {
    for (const name of ['--native-safe-bottom', '--safe-bottom'])
      if (bottom) write(name, bottom)
      else root().style.removeProperty(name)
  }

  return { apply, coverBottom, uncoverBottom }
}

function write(name: string, pixels: number) {
  if (pixels) root().style.setProperty(name, `${pixels}px`)
}

function read(): Partial<Record<'top' | 'bottom' | 'left' | 'right', unknown>> | null {
  try {
    const insets = JSON.parse(shell.call('getSafeInsets', []) ?? 'null')
    return typeof insets === 'object' ? insets : null
  } catch {
    return null
  }
}
