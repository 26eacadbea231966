import type { Ref } from 'vue'

/** What the phone lets the agents search. */
export interface FileBridgeStatus {
  supported: boolean
  hasAnyAccess: boolean
}

/** Lends the files of this phone to the agents. */
export interface FileBridge {
  nativeFileBridge: Ref<FileBridgeStatus>
  /** A search that waits until the owner allows access to files. */
  pendingFileBridgePermissionJob: Ref<{ job_id: string; label: string } | null>
  refreshNativeFileBridgeStatus(): FileBridgeStatus
  /** Lets the phone carry out the searches that wait on the server. */
  triggerNativeFileBridgeSync(silent?: boolean): void
}
