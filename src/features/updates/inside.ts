import { computed, ref } from 'vue'
import { pageRelease } from '@/platform/release'
import { isPageThere, RESTART_MS } from '@/platform/requests/pageThere'
import { shell } from '@/platform/shell'
import { tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import { keepLongerChangelog, newsSince } from './changelog'
import type { Updating, VersionManifest } from './contract'
import { decideUpdate } from './decision'
import { createDisturbanceWatch } from './disturbing'
import { forgetAttempt, forgetRefusals, postpone, readMarks, rememberReload, installedCode } from './marks'
import { createPackageDownload } from './packageDownload'
import { createTimer } from './timer'
import type { WritingPlaces } from './writing'

const COUNTDOWN_SEC = 15
const SETTLE_MS = 800
const SPIN_AFTERWARDS_MS = 400
const HOUR_MS = 3_600_000

type Neighbours = WritingPlaces &
  Pick<Workspace, 'server' | 'toast' | 'running' | 'queue' | 'reading' | 'snapshot'> &
  Pick<Workspace, 'conversations' | 'catchingUp' | 'documents' | 'factory' | 'overlays' | 'screens' | 'updates'>

export function createUpdating(workspace: Neighbours): Updating {
  const { updateInfo, updateAvailable, showUpdateModal, isRefreshingArchive } = workspace.updates
  const updateType = ref<'ota' | 'native'>('ota')
  const updateCountdown = ref(0)
  const pendingAutoUpdate = ref(false)
  const countdown = createTimer()
  const silentReload = createTimer()
  let isReloadScheduled = false
  let loadedBuild: number | undefined

  const { isDisturbing, isInUse } = createDisturbanceWatch(workspace)
  const download = createPackageDownload(workspace, { updateInfo, updateAvailable, updateType, showUpdateModal })

  const filteredChangelog = computed(() => newsSince(getInstalledVersionCode(), updateInfo.value))
  const getInstalledVersionCode = () =>
    shell.call('getVersionCode', []) || pageRelease().versionCode || installedCode() || 39

  // ---- Is there something new?

  async function checkForUpdates(silent = true) {
    const path = silent ? '/api/version?lite=1' : '/api/version'
    const { ok, status, body } = await workspace.server.get<VersionManifest>(path, {
      anonymous: true,
      cache: 'no-cache',
    })
    if (status === 304) return
    if (!ok || !body) return console.warn('Güncelleme kontrolü hatası:', status || 'bağlantı yok')
    updateInfo.value = silent ? keepLongerChangelog(body, updateInfo.value) : body
    loadedBuild ??= pageRelease().builtAt || body.html_mtime || 0
    actOn(body, silent)
  }

  function actOn(manifest: VersionManifest, isSilent: boolean) {
    const { update, isPostponed, forgetsAttempt } = decideUpdate({
      manifest,
      page: { ...pageRelease(), builtAt: loadedBuild ?? 0 },
      nativeCode: shell.call('getVersionCode', []) || 0,
      marks: readMarks(),
      isLooping: window.__TOVIN_RELOAD_LOOP_DETECTED__ === true,
      isSilent,
      now: Date.now(),
    })
    if (forgetsAttempt) forgetAttempt()
    if (update === 'native') offerPackage(isPostponed)
    else if (update === 'ota') renewPages(isPostponed)
    else if (!download.isDownloadingUpdate.value && !updateCountdown.value) {
      updateAvailable.value = false
      showUpdateModal.value = false
    }
  }

  // ---- The Android package: a dialog that counts down.

  function offerPackage(isPostponed: boolean) {
    updateAvailable.value = true
    updateType.value = 'native'
    const { isPageCovered } = workspace.overlays
    if (isDisturbing() || (isPageCovered() && !showUpdateModal.value)) pendingAutoUpdate.value = true
    else if (!isPostponed && !showUpdateModal.value && !download.isDownloadingUpdate.value) startUpdateCountdown()
  }

  function startUpdateCountdown() {
    updateCountdown.value = COUNTDOWN_SEC
    showUpdateModal.value = true
    countdown.start(1000, countDown)
  }

  function countDown() {
    if (isDisturbing()) return withdrawOffer()
    updateCountdown.value--
    if (updateCountdown.value) countdown.start(1000, countDown)
    else if (isWorking()) withdrawOffer()
    else applyUpdateNow(false)
  }

  function withdrawOffer() {
    stopCountdown()
    showUpdateModal.value = false
    pendingAutoUpdate.value = true
  }

  function stopCountdown() {
    countdown.stop()
    updateCountdown.value = 0
  }

  // ---- The pages: a reload that nobody notices.

  function renewPages(isPostponed: boolean) {
    updateAvailable.value = true
    updateType.value = 'ota'
    if (isPostponed || isPageNeeded()) return wait()
    if (isReloadScheduled) return
    isReloadScheduled = true
    silentReload.start(RESTART_MS, () => (isPageNeeded() ? wait() : applyUpdateNow(false)))
  }

  const isPageNeeded = () => isInUse() || isWorking() || workspace.overlays.isPageCovered()

  /** A prompt is on its way with its files, an answer is awaited, here or elsewhere, or the factory runs a sprint. */
  const isWorking = () =>
    workspace.composer.isSending.value ||
    workspace.attachments.isUploading() ||
    Object.keys(workspace.running.runningConversations.value).length > 0 ||
    workspace.queue.messageQueue.value.length > 0 ||
    workspace.queue.showQueueCancelModal.value ||
    workspace.factory.isSprintRunning.value ||
    download.isDownloadingUpdate.value

  function wait() {
    cancelScheduledReload()
    pendingAutoUpdate.value = true
  }

  function cancelScheduledReload() {
    silentReload.stop()
    isReloadScheduled = false
  }

  function cancelPendingAutoUpdateTimers() {
    if (isReloadScheduled) wait()
  }

  function triggerPendingAutoUpdate() {
    if (!pendingAutoUpdate.value || isDisturbing()) return
    pendingAutoUpdate.value = false
    setTimeout(() => {
      if (isDisturbing()) pendingAutoUpdate.value = true
      else void checkForUpdates(false)
    }, SETTLE_MS)
  }

  // ---- Updating.

  function applyUpdateNow(manual: boolean | Event = false) {
    const isManual = manual !== false
    if (isSpeaking(isManual)) return
    if (!isManual && (isDisturbing() || isWorking())) return wait()
    stopCountdown()
    cancelScheduledReload()
    if (updateType.value === 'ota') return void reloadPages(isManual)
    saveWhatIsUnderWay(isManual)
    download.triggerAppUpdate()
  }

  function isSpeaking(isManual: boolean) {
    if (!workspace.voice.isVoiceRecordingOrProcessingNow()) return false
    wait()
    if (isManual)
      workspace.toast.showGuideToast(
        '🎙️ Sesli istem kaydı/işlemi devam ediyor. Kaybı önlemek için güncelleme sesli istem tamamlanınca uygulanacak.',
      )
    return true
  }

  function saveWhatIsUnderWay(isManual: boolean) {
    const { voice, conversations, reading, snapshot } = workspace
    const isReading = conversations.activeConversationId.value !== null && conversations.messages.value.length > 0
    attempt(() => voice.saveCurrentVoiceAndPromptDrafts())
    const position = attempt(() => (isReading ? reading.saveSmartScroll(true) : null))
    attempt(() => snapshot.captureRefreshRestoreSnapshot(isManual, position))
  }

  async function reloadPages(isManual: boolean) {
    if (!(await isPageThere(workspace.server))) {
      if (!isManual) return wait()
      return workspace.toast.showGuideToast('Sunucu şu anda yanıt vermiyor. Birazdan yeniden deneyin.', 'Uyarı', '⚠️')
    }
    // Whoever has begun something meanwhile goes on with it.
    if (isSpeaking(isManual)) return
    if (!isManual && isPageNeeded()) return wait()
    saveWhatIsUnderWay(isManual)
    const isRemembered = rememberReload(updateInfo.value ?? {}, Date.now())
    if (!isManual && !isRemembered) return wait()
    tabStore.write('tovin_app_just_updated', '1')
    showUpdateModal.value = false
    updateAvailable.value = false
    const isInShell = shell.offers('reloadLiveWeb')
    if (!shell.run('reloadLiveWeb', [], 'Live reload')) setTimeout(openAnew, isInShell ? 100 : 80)
  }

  // ---- What the owner decides.

  function postponeUpdate(hours = 2) {
    stopCountdown()
    cancelScheduledReload()
    download.standDown()
    showUpdateModal.value = false
    postpone(updateInfo.value ?? {}, Date.now() + hours * HOUR_MS)
    workspace.toast.showGuideToast(`⏱ Güncelleme ${hours} saat ertelendi.`)
  }

  function cancelDownload() {
    download.abandon()
    postponeUpdate(6)
    workspace.toast.showGuideToast('Güncelleme iptal edildi.')
  }

  function openUpdateModalManual() {
    closeMenus()
    forgetRefusals()
    const nativeCode = shell.call('getVersionCode', []) || 0
    if (nativeCode > 0 && nativeCode < (updateInfo.value?.version_code || 0)) download.triggerAppUpdate()
    else applyUpdateNow(true)
  }

  async function refreshArchiveManual() {
    if (isRefreshingArchive.value) return
    isRefreshingArchive.value = true
    try {
      const hasList = await workspace.conversations.fetchConversations(false)
      const hasStatus = await workspace.catchingUp.checkActiveChatStatus(true)
      await checkForUpdates(false)
      if (hasList && hasStatus) workspace.toast.showGuideToast('✅ Sohbet arşivi ve durum senkronize edildi.')
      else workspace.toast.showGuideToast('Sohbet arşivi ve durum yenilenemedi. Yeniden deneyin.', 'Uyarı', '⚠️')
    } finally {
      setTimeout(() => (isRefreshingArchive.value = false), SPIN_AFTERWARDS_MS)
    }
  }

  function forceManualRefreshApp() {
    closeMenus()
    tabStore.write('tovin_manual_refresh', '1')
    tabStore.remove('tovin_reload_timestamps', 'tovin_ota_circuit_breaker', 'tovin_ota_circuit_breaker_until')
    window.__TOVIN_RELOAD_LOOP_DETECTED__ = false
    const known = updateType.value
    updateType.value = 'ota'
    applyUpdateNow(true)
    updateType.value = known
  }

  function closeMenus() {
    workspace.conversations.isMobileSidebarOpen.value = false
    workspace.screens.showProfileMenu.value = false
  }

  return {
    ...workspace.updates,
    updateType,
    updateCountdown,
    isDownloadingUpdate: download.isDownloadingUpdate,
    updateProgress: download.updateProgress,
    downloadStuckWarning: download.downloadStuckWarning,
    pendingAutoUpdate,
    filteredChangelog,
    currentLoadedHtmlMtime: () => loadedBuild ?? 0,
    getInstalledVersionCode,
    checkForUpdates,
    triggerPendingAutoUpdate,
    applyUpdateNow,
    triggerAppUpdate: download.triggerAppUpdate,
    cancelPendingAutoUpdateTimers,
    postponeUpdate,
    closeUpdateModal: () => postponeUpdate(2),
    cancelUpdateCountdown: () => postponeUpdate(24),
    cancelDownload,
    downloadDirectApk: download.downloadDirectApk,
    openUnknownSourcesSettings: download.openUnknownSourcesSettings,
    openUpdateModalManual,
    refreshArchiveManual,
    forceManualRefreshApp,
    startUpdates: download.listenToShell,
  }
}

/** What was saved before still stands; one thing that cannot be saved must not keep the rest from it. */
function attempt<T>(save: () => T): T | null {
  try {
    return save()
  } catch (error) {
    console.warn('[Update]', error)
    return null
  }
}

function openAnew() {
  const address = `${location.pathname}?v=${Date.now()}`
  try {
    location.replace(address)
  } catch {
    location.href = address
  }
}
