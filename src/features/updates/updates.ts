import { computed, ref } from 'vue'
import { later, offer } from '@/platform/later'
import { pageRelease } from '@/platform/release'
import type { Workspace } from '@/workspace'
import type { Updates, VersionManifest } from './contract'
import { createWritingWatch, type WritingPlaces } from './writing'

export function createTovinUpdatesModule(workspace: WritingPlaces & Pick<Workspace, 'insideOf'>): Updates {
  const updating = later(async () => workspace.insideOf((await import('./inside')).createUpdating))
  const updateInfo = ref<VersionManifest | null>(null)
  return {
    updateInfo,
    updateAvailable: ref(false),
    showUpdateModal: ref(false),
    isRefreshingArchive: ref(false),
    currentVersionName: computed(() => pageRelease().versionName || updateInfo.value?.version_name || '1.1.34'),
    currentLoadedHtmlMtime: () => updating.arrived?.currentLoadedHtmlMtime() ?? 0,
    isUserWritingPrompt: createWritingWatch(workspace).isUserWritingPrompt,
    ...offer(
      updating,
      'checkForUpdates',
      'triggerPendingAutoUpdate',
      'triggerAppUpdate',
      'cancelPendingAutoUpdateTimers',
      'closeUpdateModal',
      'openUpdateModalManual',
      'refreshArchiveManual',
      'startUpdates',
    ),
  }
}
