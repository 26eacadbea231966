// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createTovinToastModule } from '@/features/toast/toast'
import { createTovinFileBridgeModule } from './fileBridge'

const syncFileBridgeNow = vi.fn()

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
  delete window.TovinUpdater
})

async function phone(status: object) {
  window.TovinUpdater = { getFileBridgeStatus: () => JSON.stringify(status), syncFileBridgeNow }
  const toast = createTovinToastModule()
  const fileBridge = createTovinFileBridgeModule({ toast })
  fileBridge.startFileBridge()
  await vi.advanceTimersByTimeAsync(2200)
  await vi.waitFor(() => expect(fileBridge.nativeFileBridge.value.supported).toBe(true))
  return { fileBridge, toast }
}

it('hears the phone before its own part of the code is there', async () => {
  const fileBridge = createTovinFileBridgeModule({ toast: createTovinToastModule() })
  fileBridge.startFileBridge()
  window.onNativeFileBridgeStatusChanged!('{"supported":true}')
  await vi.waitFor(() => expect(fileBridge.nativeFileBridge.value.supported).toBe(true))
})

it('lets a phone that lends its files work off what has waited', async () => {
  const { fileBridge, toast } = await phone({ supported: true, hasAnyAccess: true })
  expect(syncFileBridgeNow).toHaveBeenCalledOnce()
  expect(fileBridge.isSyncingFileBridge.value).toBe(true)
  window.onNativeFileBridgeSyncResult!('{"executedCount":2}')
  expect(fileBridge.isSyncingFileBridge.value).toBe(false)
  expect(toast.updateGuideToast.value).toBe('📂 Cihaz dosya arama görevi tamamlandı.')
})

it('asks for access only while searches wait for it', async () => {
  const { fileBridge } = await phone({ supported: true })
  for (const unclear of ['{', null, { permissionRequired: true, pendingCount: 0 }])
    window.onNativeFileBridgeSyncResult!(unclear)
  expect(fileBridge.pendingFileBridgePermissionJob.value).toBeNull()
  window.onNativeFileBridgeSyncResult!({ permissionRequired: true, pendingCount: 3 })
  expect(fileBridge.pendingFileBridgePermissionJob.value?.label).toContain('bekleyen 3 cihaz')
  window.onNativeFileBridgeStatusChanged!({ supported: true, hasAnyAccess: true })
  expect(fileBridge.pendingFileBridgePermissionJob.value).toBeNull()
})
