// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, h, nextTick, type App } from 'vue'
import DropMenu from './DropMenu.vue'
import MenuEntry from './MenuEntry.vue'

let app: App
const chosen = vi.fn()
const heard = vi.fn()

beforeEach(() => {
  document.body.innerHTML = '<button id="other"></button><main></main>'
  window.addEventListener('keydown', heard)
  const slots = {
    opener: (opener: object) => h('button', { ...opener, id: 'opener' }),
    default: () => [h(MenuEntry, { id: 'entry', onClick: chosen }, () => 'Sil'), h('p', { id: 'text' })],
  }
  app = createApp(() => h(DropMenu, { label: 'İşlemler' }, slots))
  app.mount('main')
})
afterEach(() => {
  app.unmount()
  window.removeEventListener('keydown', heard)
  vi.clearAllMocks()
})

const at = (id: string) => document.getElementById(id)!
const isOpen = () => at('opener').getAttribute('aria-expanded') === 'true'

async function press(id: string) {
  for (const type of ['pointerdown', 'mousedown', 'click'])
    at(id).dispatchEvent(new MouseEvent(type, { bubbles: true }))
  await nextTick()
  await nextTick()
}

it('closes with what is chosen, a press beside it and a second one on its opener, but not with one inside', async () => {
  await press('opener')
  await press('text')
  expect(isOpen()).toBe(true)
  await press('entry')
  expect([isOpen(), chosen.mock.calls.length]).toEqual([false, 1])
  await press('opener')
  await press('other')
  expect(isOpen()).toBe(false)
  await press('opener')
  await press('opener')
  expect(isOpen()).toBe(false)
})

it('keeps Escape to itself while it is open, and gives the focus back', async () => {
  const escape = () =>
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  await press('opener')
  at('entry').focus()
  escape()
  await nextTick()
  expect([isOpen(), document.activeElement?.id, heard.mock.calls.length]).toEqual([false, 'opener', 0])
  escape()
  expect(heard).toHaveBeenCalledOnce()
})
