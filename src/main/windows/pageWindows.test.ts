// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { createApp, h } from 'vue'
import { addLayerKey } from '@/ui/layers/layer'
import { provideWorkspace } from '@/workspace'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { createWorkspace } from '../createWorkspace'
import { pageWindows } from '../tables/windows'
import PageWindows from './PageWindows.vue'

it('fetches a window when it is opened, and goes back inside it before it closes', async () => {
  let isAtDetail = true
  const load = vi.fn(async () => ({ default: () => h('p', 'Onay bekleyenler') }))
  pageWindows.splice(0, Infinity, {
    title: 'Cihazlar',
    isOpen: ({ users }) => users.showDevicesModal,
    close: ({ users }) => (users.showDevicesModal = false),
    stepBack: () => isAtDetail && !(isAtDetail = false),
    sheet: { wide: true },
    load,
  })
  const { users, overlays, ...others } = createWorkspace(fakeNetwork({}).network)
  const app = createApp(PageWindows)
  provideWorkspace(app, { users, overlays, ...others })
  app.provide(addLayerKey, overlays.addLayer)
  app.mount(document.body)
  expect(load).not.toHaveBeenCalled()

  users.showDevicesModal.value = true
  await vi.waitFor(() => expect(document.body.textContent).toMatch(/Cihazlar.*Onay bekleyenler/s))
  expect(document.querySelector<HTMLElement>('[role=dialog]')!.style.zIndex).toBe('400')
  overlays.handleBackNavigation()
  expect([isAtDetail, users.showDevicesModal.value]).toEqual([false, true])
  overlays.handleBackNavigation()
  expect(users.showDevicesModal.value).toBe(false)
})
