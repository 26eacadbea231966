import type { Ref } from 'vue'

/** What the phone lets the agents search. */
export interface FileBridgeStatus {
  supported: boolean
  allFilesGranted: boolean
  safFolders: { uri: string; label: string }[]
  safFolderCount: number
  hasAnyAccess: boolean
  /** Of the last search that the phone carried out. */
  lastSyncMs: number
  lastJobId: string
  lastJobStatus: string
  lastJobMatches: number
}

/** Lends the files of this phone to the agents. */
export interface FileBridge {
  nativeFileBridge: Ref<FileBridgeStatus>
  isSyncingFileBridge: Ref<boolean>
  /** A search that waits until the owner allows access to files. */
  pendingFileBridgePermissionJob: Ref<{ job_id?: string; label: string } | null>
  /** Takes what the shell hands over, or asks it. */
  refreshNativeFileBridgeStatus(handedOver?: unknown): Promise<FileBridgeStatus>
  /** Opens the phone's settings, where its owner allows access to all files. */
  requestNativeAllFilesAccess(): void
  pickNativeFileBridgeFolder(): void
  clearNativeFileBridgeFolders(): void
  /** Lets the phone carry out the searches that wait on the server. */
  triggerNativeFileBridgeSync(silent?: boolean): void
  /** Hears from the shell, and soon asks it for what has waited. */
  startFileBridge(): void
}
