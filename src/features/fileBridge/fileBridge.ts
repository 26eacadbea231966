import { ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { FileBridge } from './contract'
import { readStatus } from './status'

const FIRST_SYNC_AFTER_MS = 2200

export type FileBridgeCells = ReturnType<typeof createCells>

const createCells = () => ({
  nativeFileBridge: ref(readStatus({})),
  isSyncingFileBridge: ref(false),
  pendingFileBridgePermissionJob: ref(null) as FileBridge['pendingFileBridgePermissionJob'],
})

export function createTovinFileBridgeModule(workspace: Pick<Workspace, 'toast'>): FileBridge {
  const cells = createCells()
  const phone = later(async () => (await import('./inside')).createPhoneFiles(workspace, cells))
  return {
    ...cells,
    ...offer(
      phone,
      'refreshNativeFileBridgeStatus',
      'requestNativeAllFilesAccess',
      'pickNativeFileBridgeFolder',
      'clearNativeFileBridgeFolders',
      'triggerNativeFileBridgeSync',
    ),
    startFileBridge() {
      Object.assign(window, offer(phone, 'onNativeFileBridgeStatusChanged', 'onNativeFileBridgeSyncResult'))
      setTimeout(async () => (await phone()).begin(), FIRST_SYNC_AFTER_MS)
    },
  }
}
