import { ref } from 'vue'
import type { FileBridge, FileBridgeStatus } from './contract'

/** No phone lends its files yet. */
export function createTovinFileBridgeModule(): FileBridge {
  const nativeFileBridge = ref<FileBridgeStatus>({ supported: false, hasAnyAccess: false })
  return {
    nativeFileBridge,
    pendingFileBridgePermissionJob: ref(null),
    refreshNativeFileBridgeStatus: () => nativeFileBridge.value,
    triggerNativeFileBridgeSync: () => {},
  }
}
