import { ref } from 'vue'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import type { FileBridge, FileBridgeStatus } from './contract'

const FIRST_SYNC_AFTER_MS = 2200
const SYNC_TAKES_MS = 8000

export function createTovinFileBridgeModule(workspace: Pick<Workspace, 'toast'>): FileBridge {
  const nativeFileBridge = ref(readStatus({}))
  const isSyncingFileBridge = ref(false)
  const pendingFileBridgePermissionJob: FileBridge['pendingFileBridgePermissionJob'] = ref(null)

  function refreshNativeFileBridgeStatus(handedOver?: unknown) {
    const status = asRecord(handedOver || shell.call('getFileBridgeStatus', []))
    if (!status) return nativeFileBridge.value
    nativeFileBridge.value = readStatus(status)
    if (nativeFileBridge.value.hasAnyAccess) pendingFileBridgePermissionJob.value = null
    return nativeFileBridge.value
  }

  function requestNativeAllFilesAccess() {
    ask(
      'requestAllFilesAccess',
      '📂 Android Dosya Erişim ayarları açılıyor — izni açıp geri döndüğünüzde arama otomatik başlar.',
    )
  }

  function pickNativeFileBridgeFolder() {
    ask('pickFileBridgeFolder', '📁 Taranacak klasörü seçin (örn. Download / Documents / Viber)...')
  }

  function ask(permission: 'requestAllFilesAccess' | 'pickFileBridgeFolder', explanation: string) {
    if (!shell.offers(permission)) return
    workspace.toast.showGuideToast(explanation)
    shell.run(permission, [])
  }

  function clearNativeFileBridgeFolders() {
    if (!shell.run('clearFileBridgeFolders', [])) return
    refreshNativeFileBridgeStatus()
    workspace.toast.showGuideToast('Kayıtlı SAF klasör izinleri temizlendi.')
  }

  function triggerNativeFileBridgeSync(silent = false) {
    if (!shell.offers('syncFileBridgeNow')) return
    if (!silent) workspace.toast.showGuideToast('📂 Cihaz dosya köprüsü sunucu görevlerini kontrol ediyor...')
    isSyncingFileBridge.value = shell.run('syncFileBridgeNow', [])
    setTimeout(endSync, SYNC_TAKES_MS)
  }

  function endSync() {
    isSyncingFileBridge.value = false
    refreshNativeFileBridgeStatus()
  }

  function takeSyncResult(handedOver: unknown) {
    endSync()
    const { permissionRequired, pendingCount = 0, executedCount = 0 } = asRecord(handedOver) ?? {}
    if (permissionRequired && Number(pendingCount) > 0) {
      const label = `Sunucuda bekleyen ${pendingCount} cihaz dosya arama görevi var. Başlatmak için izin verin.`
      pendingFileBridgePermissionJob.value = { label }
    } else if (Number(executedCount) > 0) {
      pendingFileBridgePermissionJob.value = null
      workspace.toast.showGuideToast('📂 Cihaz dosya arama görevi tamamlandı.')
    }
  }

  function startFileBridge() {
    window.onNativeFileBridgeStatusChanged = (status) => void refreshNativeFileBridgeStatus(status)
    window.onNativeFileBridgeSyncResult = takeSyncResult
    setTimeout(() => {
      if (refreshNativeFileBridgeStatus().supported) triggerNativeFileBridgeSync(true)
    }, FIRST_SYNC_AFTER_MS)
  }

  return {
    nativeFileBridge,
    isSyncingFileBridge,
    pendingFileBridgePermissionJob,
    refreshNativeFileBridgeStatus,
    requestNativeAllFilesAccess,
    pickNativeFileBridgeFolder,
    clearNativeFileBridgeFolders,
    triggerNativeFileBridgeSync,
    startFileBridge,
  }
}

type Handed = Record<string, unknown>

/** The shell hands over JSON, or the record itself. */
function asRecord(value: unknown): Handed | null {
  try {
    const record = typeof value === 'string' ? JSON.parse(value) : value
    return record && typeof record === 'object' ? record : null
  } catch {
    return null
  }
}

const readStatus = (status: Handed): FileBridgeStatus => ({
  supported: Boolean(status.supported),
  allFilesGranted: Boolean(status.allFilesGranted),
  safFolders: Array.isArray(status.safFolders) ? status.safFolders : [],
  safFolderCount: Number(status.safFolderCount) || 0,
  hasAnyAccess: Boolean(status.hasAnyAccess),
  lastSyncMs: Number(status.lastSyncMs) || 0,
  lastJobId: String(status.lastJobId ?? ''),
  lastJobStatus: String(status.lastJobStatus ?? ''),
  lastJobMatches: Number(status.lastJobMatches) || 0,
})
