import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import type { FileBridgeCells } from './fileBridge'
import { readStatus } from './status'

const SYNC_TAKES_MS = 8000

/** Speaks with the phone. */
export function createPhoneFiles(
  workspace: Pick<Workspace, 'toast'>,
  { nativeFileBridge, isSyncingFileBridge, pendingFileBridgePermissionJob }: FileBridgeCells,
) {
  /** Takes what the shell hands over, or asks it. */
  function refresh(handedOver?: unknown) {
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
    refresh()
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
    refresh()
  }

  function onNativeFileBridgeSyncResult(handedOver: unknown) {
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

  function begin() {
    if (refresh().supported) triggerNativeFileBridgeSync(true)
  }

  return {
    begin,
    onNativeFileBridgeStatusChanged: (status: unknown) => void refresh(status),
    onNativeFileBridgeSyncResult,
    refreshNativeFileBridgeStatus: async (handedOver?: unknown) => refresh(handedOver),
    requestNativeAllFilesAccess,
    pickNativeFileBridgeFolder,
    clearNativeFileBridgeFolders,
    triggerNativeFileBridgeSync,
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
