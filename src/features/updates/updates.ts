import { computed, ref } from 'vue'
import { notYet } from '@/platform/notYet'
import type { Updates } from './contract'

export function createTovinUpdatesModule(): Updates {
  return {
    updateInfo: ref(null),
    updateAvailable: ref(false),
    updateType: ref('ota'),
    showUpdateModal: ref(false),
    updateCountdown: ref(0),
    isDownloadingUpdate: ref(false),
    updateProgress: ref(0),
    downloadStuckWarning: ref(false),
    pendingAutoUpdate: ref(false),
    isRefreshingArchive: ref(false),
    filteredChangelog: computed(() => []),
    currentVersionName: computed(() => ''),
    currentLoadedHtmlMtime: notYet('currentLoadedHtmlMtime'),
    getInstalledVersionCode: notYet('getInstalledVersionCode'),
    isUserWritingPrompt: notYet('isUserWritingPrompt'),
    checkForUpdates: notYet('checkForUpdates'),
    triggerPendingAutoUpdate: notYet('triggerPendingAutoUpdate'),
    applyUpdateNow: notYet('applyUpdateNow'),
    triggerAppUpdate: notYet('triggerAppUpdate'),
    cancelPendingAutoUpdateTimers: notYet('cancelPendingAutoUpdateTimers'),
    postponeUpdate: notYet('postponeUpdate'),
    closeUpdateModal: notYet('closeUpdateModal'),
    cancelUpdateCountdown: notYet('cancelUpdateCountdown'),
    cancelDownload: notYet('cancelDownload'),
    downloadDirectApk: notYet('downloadDirectApk'),
    openUnknownSourcesSettings: notYet('openUnknownSourcesSettings'),
    openUpdateModalManual: notYet('openUpdateModalManual'),
    refreshArchiveManual: notYet('refreshArchiveManual'),
    forceManualRefreshApp: notYet('forceManualRefreshApp'),
    startUpdates: notYet('startUpdates'),
  }
}
