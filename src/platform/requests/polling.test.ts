// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, defineComponent, effectScope, h, nextTick, ref } from 'vue'
import { provideOnView, usePolling } from './polling'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)

it('runs one at a time, rests while the page is hidden, and ends with its scope', async () => {
  let release = () => {}
  const run = vi.fn(() => new Promise<void>((resolve) => (release = resolve)))
  const scope = effectScope()
  scope.run(() => usePolling(1000, run))
  await pass(5000)
  expect(run).toHaveBeenCalledTimes(1)
  release()
  await pass(0)
  expect(run).toHaveBeenCalledTimes(2)

  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  release()
  await pass(5000)
  expect(run).toHaveBeenCalledTimes(2)
  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange'))
  expect(run).toHaveBeenCalledTimes(3)

  for (const [target, event] of [
    [document, 'visibilitychange'],
    [window, 'online'],
  ] as const) {
    release()
    await pass(10)
    target.dispatchEvent(new Event(event))
  }
  expect(run).toHaveBeenCalledTimes(5)

  scope.stop()
  release()
  await pass(5000)
  expect(run).toHaveBeenCalledTimes(5)
})

it('goes on after a run that fails, and rests while its screen is hidden', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const isShown = ref(true)
  const run = vi.fn().mockRejectedValue(new Error('yok'))
  const Reader = defineComponent({ setup: () => (usePolling(1000, run), () => null) })
  const Screen = defineComponent({ setup: () => (provideOnView(() => isShown.value), () => h(Reader)) })
  const app = createApp(Screen)
  app.mount(document.createElement('div'))
  await pass(2500)
  expect(run).toHaveBeenCalledTimes(3)

  isShown.value = false
  await pass(3000)
  expect(run).toHaveBeenCalledTimes(3)
  isShown.value = true
  await nextTick()
  expect(run).toHaveBeenCalledTimes(4)
  app.unmount()
})
