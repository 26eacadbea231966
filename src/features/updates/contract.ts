import type { ComputedRef, Ref } from 'vue'

/** What is new in one release. */
export interface ChangelogEntry {
  version_code: number
  version_name?: string
  title?: string
  /** The notes stand in the first of these that there is. */
  details?: string[]
  changes?: string[]
  notes?: string[] | string
}

/** What the server says about the newest release. */
export interface VersionManifest {
  version_code?: number
  version_name?: string
  /** An Android package below this code is offered the update even after the owner has dismissed it. */
  min_native_version_code?: number
  /** When the pages were built that the server has now, in epoch seconds. */
  html_mtime?: number
  changelog?: ChangelogEntry[] | string
  release_notes?: string
  lite?: boolean
}

/**
 * Keeps the pages and the Android package up to date. Nothing reloads by itself while the owner writes, speaks or
 * waits for an answer, and never twice for the same release.
 */
export interface Updates {
  updateInfo: Ref<VersionManifest | null>
  updateAvailable: Ref<boolean>
  showUpdateModal: Ref<boolean>
  isRefreshingArchive: Ref<boolean>
  /** The running pages' version, without the "v". */
  currentVersionName: ComputedRef<string>
  /** When the running pages were built, in epoch seconds; 0 until the first check. */
  currentLoadedHtmlMtime(): number

  /** The owner composes a prompt in any way: nothing may reload or switch by itself now. */
  isUserWritingPrompt(): boolean
  /** Asks the server for the newest release and acts on it. A silent check also respects what was dismissed. */
  checkForUpdates(silent?: boolean): Promise<void>
  /** For the end of a turn: an update that had to wait is tried again. */
  triggerPendingAutoUpdate(): void
  /** Downloads and installs the Android package. */
  triggerAppUpdate(): void
  /** Stops a running countdown and a scheduled reload when the owner begins to write or speak. */
  cancelPendingAutoUpdateTimers(): void
  /** Puts the offered update off for two hours. */
  closeUpdateModal(): void
  /** For the header's update button: updates at once. */
  openUpdateModalManual(): void
  /** For the refresh button of the conversation list. */
  refreshArchiveManual(): Promise<void>
  /** Hears from the Android shell how a download goes. */
  startUpdates(): void
}

/** What the update's dialog and the profile menu need besides. */
export interface Updating extends Updates {
  /** "ota" reloads the pages, "native" installs the Android package. */
  updateType: Ref<'ota' | 'native'>
  /** Seconds left; 0 while nothing counts down. */
  updateCountdown: Ref<number>
  isDownloadingUpdate: Ref<boolean>
  /** Percent. */
  updateProgress: Ref<number>
  downloadStuckWarning: Ref<boolean>
  /** An update waits until the owner has finished. */
  pendingAutoUpdate: Ref<boolean>
  /** The notes of every release since the installed one. */
  filteredChangelog: ComputedRef<ChangelogEntry[]>
  getInstalledVersionCode(): number
  /** Saves what is under way and updates. `manual`, or the event of a pressed control, goes through a busy page. */
  applyUpdateNow(manual?: boolean | Event): void
  postponeUpdate(hours?: number): void
  /** Puts the offered update off for a day. */
  cancelUpdateCountdown(): void
  cancelDownload(): void
  downloadDirectApk(): void
  openUnknownSourcesSettings(): void
  /** For "Yenile" in the profile menu: reloads the pages, whether or not there is an update. */
  forceManualRefreshApp(): void
}
