import { nextTick, watch } from 'vue'
import { keepBatches, waitingBatches } from '@/features/shares/batches'
import { dropQueryKey } from '@/platform/addresses'
import { localStore, tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import { backSteps } from '../goingBack'
import { listenToPage } from '../pageListeners'
import { createPoll } from '../poll'
import { cleanUpAfterRender } from './mountCleanup'

const READY_AFTER_MS = 650
const READ_ACCOUNTS_AFTER_MS = 900
const READ_DIRECTORIES_AFTER_MS = 2200
const POLL_EVERY_MS = 15_000

/** Everything that begins to run when the page has mounted, in one visible sequence. Nothing here waits. */
export function startPage(workspace: Workspace) {
  const { access, cockpit, composer, connections, conversations, crm, users } = workspace
  forgetUpdateReload()
  keepWhatOpenedPage()
  localStore.remove(...localStore.keys('tovin_dismiss_limit_'))

  workspace.overlays.startBackNavigation(backSteps(workspace))
  workspace.menus.startMenus()
  workspace.updates.startUpdates()
  workspace.notices.startNotices()
  workspace.fileBridge.startFileBridge()
  workspace.reading.startReading()
  workspace.factory.startFactory()
  workspace.agents.startAgents()

  setTimeout(() => (access.isAppReady.value = true), READY_AFTER_MS)
  void nextTick(cleanUpAfterRender)

  workspace.snapshot.startComposerDraftExtras()
  composer.startComposer()
  workspace.attachments.startPasting()
  workspace.shares.startShares()
  workspace.voice.startVoice()
  void workspace.voice.restoreVoiceDraftState()

  void access.initAuth()
  void workspace.queue.fetchQueueExecutionMode()
  void conversations.fetchSidebarUiState()
  void workspace.catchingUp.checkActiveChatStatus()
  void workspace.updates.checkForUpdates()
  watch(conversations.activeConversationId, (id) => id && void crm.fetchCrmContactsDirectory())

  setTimeout(() => {
    void connections.fetchGoogleAccounts()
    void users.fetchUsersList()
    void cockpit.fetchCockpitTelemetry()
  }, READ_ACCOUNTS_AFTER_MS)
  setTimeout(() => {
    void crm.fetchCrmContactsDirectory()
    void users.fetchSkills()
    void connections.fetchAbacusStatus()
    void connections.fetchDeepSeekStatus()
    void workspace.transcript.startHoldToSend()
  }, READ_DIRECTORIES_AFTER_MS)

  setInterval(createPoll(workspace), POLL_EVERY_MS)
  listenToPage(workspace)
}

/**
 * A notice, or what another app has shared, waits in the tab until somebody heeds it. The address lets it go before
 * anything opens over the page: the history would keep it beneath, and it would come once more.
 */
function keepWhatOpenedPage() {
  const opened = new URLSearchParams(location.search)
  const target = opened.get('notif_target')
  if (target) tabStore.write('tovin_notif_target', target)
  const batch = opened.get('shared_batch')
  // What was shared just before may still be on its way.
  if (batch) keepBatches([...waitingBatches(), batch])
  for (const key of ['notif_target', 'shared_batch']) dropQueryKey(key)
}

/** The page came back from an update: its marks must not outlive this start. */
function forgetUpdateReload() {
  tabStore.remove('tovin_app_just_updated')
  dropQueryKey('updated')
}
