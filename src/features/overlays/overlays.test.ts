// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref, type EffectScope } from 'vue'
import type { Layer } from '@/ui/layers/layer'
import { createTovinOverlaysModule } from './overlays'

let scope: EffectScope
const claimed = vi.fn()
beforeEach(() => {
  scope = effectScope()
  window.TovinUpdater = { setBackIntercept: claimed }
})
afterEach(() => {
  scope.stop()
  vi.clearAllMocks()
})

/** Layers by name; what is open is read from `open()`, bottom to top. */
function page() {
  const overlays = scope.run(createTovinOverlaysModule)!
  const cells = new Map<string, ReturnType<typeof ref<boolean>>>()
  const hide = (name: string) => {
    const cell = ref(false)
    cells.set(name, cell)
    return { isOpen: () => cell.value, close: () => (cell.value = false) }
  }
  const layer = (name: string, more: Partial<Layer> = {}) =>
    scope.run(() => overlays.addLayer({ ...hide(name), level: 100, ...more }))!
  const show = (...names: string[]) => names.forEach((name) => (cells.get(name)!.value = true))
  const open = () => [...cells].flatMap(([name, cell]) => (cell.value ? name : [])).join(' ')
  return { ...overlays, hide, layer, show, open }
}

describe('going back', () => {
  it('closes what was opened last, then what stands on the page, in the order given', () => {
    const { layer, hide, show, open, ...overlays } = page()
    layer('viewer')
    layer('lightbox')
    scope.run(() => overlays.startBackNavigation([hide('keyboard'), hide('sidebar')]))
    show('sidebar', 'keyboard', 'lightbox', 'viewer')
    const left = []
    while (window.onNativeBackPressed!()) left.push(open())
    expect(left).toEqual(['lightbox keyboard sidebar', 'keyboard sidebar', 'sidebar', ''])
  })

  it('ends a biometric prompt before the layers', () => {
    const { layer, hide, show, open, ...overlays } = page()
    layer('dialog')
    overlays.startBackNavigation([{ ...hide('prompt'), comesBeforeLayers: true }])
    show('prompt', 'dialog')
    overlays.handleBackNavigation()
    expect(open()).toBe('dialog')
  })

  it('clears the page for what lies below, step by step where a layer has some', async () => {
    const { layer, show, open, clearPage } = page()
    let steps = 2
    const factory = { isOpen: () => steps > 0, close: () => steps-- }
    layer('factory', factory)
    layer('viewer')
    layer('stubborn', { close: () => {} })
    show('viewer', 'stubborn')
    await clearPage()
    expect([steps, open()]).toEqual([0, 'stubborn'])
  })

  it('may take a step inside a layer and leave it open', () => {
    const { layer, show, open, handleBackNavigation } = page()
    layer('factory', { close: () => {} })
    show('factory')
    expect(handleBackNavigation()).toBe(true)
    expect(open()).toBe('factory')
  })
})

it('lets what opens later lie higher, whatever its level', () => {
  const { layer, show } = page()
  const [low, high, later] = [layer('low'), layer('high', { level: 500 }), layer('later')]
  show('low', 'high', 'later')
  expect([low.value, high.value, later.value]).toEqual([100, 500, 501])
})

it('claims the back key only while something open wants it', async () => {
  const { layer, hide, show, handleBackNavigation, startBackNavigation } = page()
  layer('dialog')
  layer('lab', { leavesBackKey: true })
  scope.run(() => startBackNavigation([hide('list'), { ...hide('sidebar'), claimsBackKey: true }]))
  const claim = async (...names: string[]) => {
    show(...names)
    await nextTick()
    return claimed.mock.lastCall![0]
  }
  expect(await claim()).toBe(false)
  expect(await claim('list', 'lab')).toBe(false)
  expect(await claim('dialog')).toBe(true)
  handleBackNavigation()
  expect(await claim()).toBe(false)
  expect(await claim('sidebar')).toBe(true)
})
