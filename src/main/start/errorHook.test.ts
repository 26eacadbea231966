// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { installErrorHook } from './errorHook'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('tells the boot guardian of an error inside the application, after a while', () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const report = vi.fn()
  window.__reportAndHealBootFailure__ = report

  const app = createApp({
    setup() {
      throw new Error('kırık')
    },
    render: () => null,
  })
  installErrorHook(app)
  app.mount(document.createElement('div'))

  expect(window.__TOVIN_BOOT_ERRORS__).toEqual(['kırık (setup function)'])
  vi.advanceTimersByTime(799)
  expect(report).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(report).toHaveBeenCalledWith('[application] kırık', expect.stringContaining('errorHook.test.ts'))
})
