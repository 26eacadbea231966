import { ref } from 'vue'
import type { Viewport } from './contract'
import { createInsets } from './insets'
import { heightAboveKeyboard, nextBaseline, type Baseline, type Sight } from './keyboard'
import { guardScroll, pinFrames, resetAllScrolls } from './pinning'

/** The keyboard takes its time: the page looks again while it comes and while it goes. */
const LOOK_AFTER_FOCUS_MS = [100, 300]
const LOOK_AFTER_BLUR_MS = [30, 120, 300, 500]
const INSETS_AGAIN_MS = [60, 250, 800]

const tell = (event: string) => window.dispatchEvent(new Event(event))

export function createTovinViewportModule(): Viewport {
  const isKeyboardOpen = ref(false)
  const insets = createInsets()
  let baseline: Baseline = { width: 0, height: 0 }
  let isUpdating = false

  function startViewport() {
    insets.apply()
    window.addEventListener('load', insets.apply)
    for (const delay of INSETS_AGAIN_MS) setTimeout(insets.apply, delay)

    const { width, fullHeight, visualHeight } = look()
    baseline = { width, height: Math.max(fullHeight, visualHeight) }
    update()

    window.visualViewport?.addEventListener('resize', follow)
    window.visualViewport?.addEventListener('scroll', pinFrames)
    window.addEventListener('resize', follow)
    window.addEventListener('app-viewport-resize', settle)
    document.addEventListener('focusin', () => followLater(LOOK_AFTER_FOCUS_MS))
    document.addEventListener('focusout', () => followLater(LOOK_AFTER_BLUR_MS))
    document.addEventListener('scroll', guardScroll, { capture: true, passive: true })
  }

  function settle() {
    update()
    pinFrames()
  }

  /** Whoever lays something out by the screen's height hears of it through the event. So do we. */
  const follow = () => tell('app-viewport-resize')

  function followLater(delays: number[]) {
    pinFrames()
    for (const delay of delays) setTimeout(follow, delay)
  }

  function update() {
    if (isUpdating) return
    isUpdating = true
    const sight = look()
    baseline = nextBaseline(sight, baseline)
    const height = heightAboveKeyboard(sight, baseline)
    if (height === null) layOutWithoutKeyboard()
    else layOutAboveKeyboard(height)
    isUpdating = false
  }

  function layOutAboveKeyboard(height: number) {
    if (height > 0) setHeight(`${height}px`)
    markKeyboard(true)
    insets.coverBottom()
    if (isKeyboardOpen.value) return
    isKeyboardOpen.value = true
    tell('tovin-keyboard-opened')
  }

  function layOutWithoutKeyboard() {
    const wasOpen = isKeyboardOpen.value || document.documentElement.classList.contains('keyboard-open')
    dropKeyboard()
    insets.uncoverBottom()
    if (!wasOpen) return
    isKeyboardOpen.value = false
    tell('tovin-keyboard-closed')
  }

  function dropKeyboard() {
    setHeight('100%')
    markKeyboard(false)
  }

  function look(): Sight {
    const fullHeight = window.innerHeight || document.documentElement.clientHeight || 0
    const visible = window.visualViewport
    return {
      width: window.innerWidth || 0,
      fullHeight,
      // A page that was zoomed in shows less of itself; that is no keyboard.
      visualHeight: visible ? Math.round(visible.height * visible.scale) : fullHeight,
      shellKeyboard: parseInt(document.documentElement.style.getPropertyValue('--native-keyboard-height'), 10) || 0,
      isWriting: isWritingPlace(document.activeElement),
      hasTouch: navigator.maxTouchPoints > 0,
    }
  }

  return { isKeyboardOpen, startViewport, dropKeyboard, resetAllScrolls }
}

const setHeight = (height: string) => document.documentElement.style.setProperty('--app-height', height)

function markKeyboard(isOpen: boolean) {
  for (const element of [document.documentElement, document.body]) element.classList.toggle('keyboard-open', isOpen)
}

/** The composer's own buttons count as well: the keyboard stays while they are used. */
const isWritingPlace = (element: Element | null) =>
  Boolean(element?.closest('input, textarea, [contenteditable="true"], #chat-input-wrapper'))
