import { computed, ref } from 'vue'
import { later, offer } from '@/platform/later'
import { pageRelease } from '@/platform/release'
import type { Workspace } from '@/workspace'
import type { Updates, VersionManifest } from './contract'
import { createWritingWatch, type WritingPlaces } from './writing'

type Neighbours = WritingPlaces & Pick<Workspace, 'insideOf' | 'server'>

export function createTovinUpdatesModule(workspace: Neighbours): Updates {
  const { isUserWritingPrompt } = createWritingWatch(workspace)
  const updating = later(async () => {
    const { createUpdating } = await import('./inside').catch(renewIfGone)
    return workspace.insideOf(createUpdating)
  })

  /** A release right after the page's start takes away what it has not fetched yet, and what would renew it, too. */
  async function renewIfGone(error: unknown): Promise<never> {
    const { body } = await workspace.server.get<VersionManifest>('/api/version?lite=1', { anonymous: true })
    const isOld = (body?.html_mtime ?? 0) > pageRelease().builtAt
    const isBusy = isUserWritingPrompt() || workspace.attachments.isUploading()
    if (isOld && !isBusy && !window.__TOVIN_RELOAD_LOOP_DETECTED__) location.reload()
    throw error
  }

  const updateInfo = ref<VersionManifest | null>(null)
  return {
    updateInfo,
    updateAvailable: ref(false),
    showUpdateModal: ref(false),
    isRefreshingArchive: ref(false),
    currentVersionName: computed(() => pageRelease().versionName || updateInfo.value?.version_name || '1.1.34'),
    currentLoadedHtmlMtime: () => updating.arrived?.currentLoadedHtmlMtime() ?? 0,
    isUserWritingPrompt,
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
