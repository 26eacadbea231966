import { ref } from 'vue'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import type { Updating } from './contract'
import { dismiss, markInstalled } from './marks'
import { createTimer } from './timer'

const STUCK_AFTER_MS = 7000
const STUCK_AT_PERCENT = 10
const FIRST_PERCENT = 5
const UNKNOWN_CODE = 5

type Cells = Pick<Updating, 'updateInfo' | 'updateAvailable' | 'updateType' | 'showUpdateModal'>

/** Renews the Android package: through the shell, else as an ordinary download of the browser. */
export function createPackageDownload(workspace: Pick<Workspace, 'toast'>, cells: Cells) {
  const { updateInfo, updateAvailable, updateType, showUpdateModal } = cells
  const isDownloadingUpdate = ref(false)
  const updateProgress = ref(0)
  const downloadStuckWarning = ref(false)
  const watchdog = createTimer()

  const newestCode = () => updateInfo.value?.version_code || UNKNOWN_CODE
  const address = () => `${location.origin}/tovin.apk?v=${Date.now()}`
  const tell = (message: string) => workspace.toast.showGuideToast(message)

  function triggerAppUpdate() {
    updateType.value = 'native'
    isDownloadingUpdate.value = true
    showUpdateModal.value = true
    updateProgress.value = FIRST_PERCENT
    downloadStuckWarning.value = false
    watchdog.start(STUCK_AFTER_MS, () => {
      if (isDownloadingUpdate.value && updateProgress.value <= STUCK_AT_PERCENT) downloadStuckWarning.value = true
    })
    // Where the shell fails at it, the watchdog offers the other ways.
    if (shell.offers('downloadAndInstall')) shell.call('downloadAndInstall', [address()], 'APK Download')
    else downloadDirectApk()
  }

  function downloadDirectApk() {
    markInstalled(newestCode())
    dismiss(newestCode())
    openInBrowser(address())
    updateAvailable.value = false
    finish()
    tell('📥 APK indirme başlatıldı! Bildirim panelinden veya İndirilenler klasöründen dokunarak güncelleyebilirsiniz.')
  }

  /** Ends the download as far as the page shows it. What the shell has begun, goes on. */
  function standDown() {
    watchdog.stop()
    isDownloadingUpdate.value = false
    downloadStuckWarning.value = false
  }

  function finish() {
    standDown()
    showUpdateModal.value = false
  }

  function abandon() {
    shell.call('cancelDownload', [])
    updateAvailable.value = false
    finish()
    dismiss(newestCode())
  }

  function openUnknownSourcesSettings() {
    if (shell.offers('openInstallSettings')) shell.call('openInstallSettings', [])
    else
      workspace.toast.showGuideToast(
        'Ayarlar > Uygulamalar > Tovin bölümünden "Bilinmeyen uygulamaları yükle" iznini açınız.',
        '',
        'ℹ️',
      )
  }

  function listenToShell() {
    window.onTovinUpdateProgress = (percent) => {
      isDownloadingUpdate.value = true
      updateProgress.value = percent
      if (percent > STUCK_AT_PERCENT) downloadStuckWarning.value = false
    }
    window.onTovinUpdateComplete = () => {
      finish()
      tell('✅ Tovin güncellemesi hazır! Yükleyici başlatılıyor...')
    }
    window.onTovinUpdateError = (message) => {
      standDown()
      downloadStuckWarning.value = true
      tell(`❌ Güncelleme hatası: ${message}`)
    }
  }

  return {
    isDownloadingUpdate,
    updateProgress,
    downloadStuckWarning,
    triggerAppUpdate,
    downloadDirectApk,
    openUnknownSourcesSettings,
    standDown,
    abandon,
    listenToShell,
  }
}

function openInBrowser(address: string) {
  try {
    // Some shells take this name to mean the system's browser.
    window.open(address, '_system')
  } catch {
    // The link below downloads as well.
  }
  const link = Object.assign(document.createElement('a'), { href: address, download: 'tovin.apk' })
  document.body.append(link)
  link.click()
  setTimeout(() => link.remove(), 500)
}
