import { reactive } from 'vue'
import { publicOrigin } from '@/config/publicOrigin'
import { ownOrigin, safeWebHref } from '@/platform/addresses'
import { watchPresses } from '@/platform/presses'
import { isPageThere, RESTART_MS } from '@/platform/requests/pageThere'
import { shell } from '@/platform/shell'
import { localStore, tabStore } from '@/platform/storage'
import type { LearningApp } from '../learningApp'
import { yorunShell } from '../platform/yorunShell'
import type { StudentTab } from '../progress/records'

const INSTALLED_KEY = 'tovin_yorun_installed_apk_hash'
const SCREEN_KEY = 'tovin_yorun_ota_state'
const OWN_VERSION = '1.0.8'
const TRY_FAILED_PACKAGE_AFTER_MS = 3_600_000
const LOOK_AGAIN_MS = 2000

interface LearningVersionManifest {
  ok?: boolean
  status?: string
  apk_version_name?: string
  apk_version_code?: number
  apk_hash?: string
  apk_url?: string
  ui_hash?: string
  data_hash?: string
}

/** What is carried over a reload, so that the child finds herself where she was. */
interface KeptScreen {
  activeSubjectId?: string
  activeChapterId?: string
  studentTab?: StudentTab
  panelMode?: 'student' | 'parent'
  activeQuestionIndex?: number
}

export interface SelfUpdate {
  banner: { isShown: boolean; text: string; percent: number }
  status: { text: string; isBusy: boolean }
  checkSmartAutoUpdate(isManual?: boolean): Promise<void>
  /** The link's own download goes on only where no shell can install the package. */
  downloadYorunApk(event: Event): void
  /** A negative percentage is a failure. */
  reportApkProgress(percent: number, message?: string): void
  /** Takes back the place that a reload has kept. */
  restoreScreen(): void
}

const isFilled = (text: unknown): text is string => typeof text === 'string' && text !== ''

export function createSelfUpdate(app: LearningApp): SelfUpdate {
  const { state } = app
  const banner = reactive({ isShown: false, text: 'Tovin Yorun güncelleniyor...', percent: 20 })
  const status = reactive({ text: `● v${OWN_VERSION} Güncel`, isBusy: false })
  const wasJustPressed = watchPresses()
  let hiding: ReturnType<typeof setTimeout> | undefined
  /** The package on its way: what it is, and what was installed before. */
  let started = { name: '', hashBefore: '' }
  let failed = { name: '', at: 0 }

  function showUpdateBanner(text: string, percent: number, hideAfter?: number) {
    clearTimeout(hiding)
    Object.assign(status, { isBusy: true, text: percent < 100 ? `🔄 %${percent}` : '● Güncelleniyor...' })
    Object.assign(banner, { isShown: true, text, percent: Math.min(100, Math.max(5, percent)) })
    if (hideAfter) hiding = setTimeout(hideUpdateBanner, hideAfter)
  }

  function hideUpdateBanner() {
    banner.isShown = false
    Object.assign(status, { isBusy: false, text: `● v${OWN_VERSION} Güncel` })
  }

  async function checkSmartAutoUpdate(isManual = false) {
    const { ok, body } = await app.server.get<LearningVersionManifest>(`/api/yorun/version?_t=${Date.now()}`, {
      anonymous: true,
    })
    if (!ok || !body || (body.ok !== true && body.status !== 'ok')) return
    const version = body.apk_version_name || OWN_VERSION
    status.text = `● v${version} Güncel`
    if (installNewPackage(body, version, isManual)) return
    if (await applyNewPage(body, version, isManual)) return
    void app.reports.send()
    await app.store.syncAtLeastOnce()
    await app.signIn.verifyLiveSessionPermissions()
    app.store.getGamification()
  }

  function installNewPackage(manifest: LearningVersionManifest, version: string, isManual: boolean): boolean {
    if (!yorunShell.offers('getVersionCode') || state.apkUpdating) return false
    const installed = Number(yorunShell.call('getVersionCode', [])) || 0
    const newest = Number(manifest.apk_version_code) || 0
    const hashBefore = localStore.read(INSTALLED_KEY) ?? ''
    const hash = String(manifest.apk_hash ?? '')
    if (!hashBefore && hash) localStore.write(INSTALLED_KEY, hash)
    const isOther = newest > installed || (hashBefore !== '' && hash !== '' && hashBefore !== hash)
    if (!isOther || !yorunShell.offers('downloadAndInstallApk')) return false

    const name = `${newest}:${hash}`
    const hasJustFailed = failed.name === name && Date.now() - failed.at < TRY_FAILED_PACKAGE_AFTER_MS
    const address = packageAddress(manifest.apk_url)
    if (!address || (hasJustFailed && !isManual)) return false
    state.apkUpdating = true
    started = { name, hashBefore }
    if (hash) localStore.write(INSTALLED_KEY, hash)
    showUpdateBanner(`📲 Yeni Tablet APK Sürümü (v${version}) bulundu! Otomatik indiriliyor...`, 10)
    yorunShell.run('downloadAndInstallApk', [address])
    return true
  }

  /** True when the page goes. */
  async function applyNewPage({ ui_hash, data_hash }: LearningVersionManifest, version: string, isManual: boolean) {
    const known = state.versionInfo
    if (!known.ui_hash) {
      state.versionInfo = { ui_hash: ui_hash || null, data_hash: data_hash || null }
      if (isManual) showUpdateBanner(`✅ Tovin Yorun en güncel sürümde (v${version})`, 100, 2200)
      return false
    }
    // The next check finds the new page again.
    if (isFilled(ui_hash) && ui_hash !== known.ui_hash && !isNeeded(isManual)) {
      state.versionInfo = { ...known, ui_hash }
      if (isManual) announceNewPage()
      setTimeout(reload, isManual ? 600 : RESTART_MS, isManual)
      return true
    }
    if (isFilled(data_hash) && data_hash !== known.data_hash) {
      state.versionInfo = { ...known, data_hash }
      await app.store.syncFromServer()
    }
    return false
  }

  const announceNewPage = () => showUpdateBanner('🔄 Web arayüzünde güncelleme algılandı! Otomatik yenileniyor...', 85)

  function storeScreen() {
    const { activeSubjectId, activeChapterId, studentTab, panelMode } = state
    const activeQuestionIndex = app.game.placeInChapter()
    tabStore.writeJson(SCREEN_KEY, { activeSubjectId, activeChapterId, studentTab, panelMode, activeQuestionIndex })
  }

  function restoreScreen() {
    const kept = tabStore.readJson<KeptScreen>(SCREEN_KEY)
    tabStore.remove(SCREEN_KEY)
    if (!kept || typeof kept !== 'object') return
    app.navigation.restorePlace({
      subjectId: kept.activeSubjectId || state.activeSubjectId,
      chapterId: kept.activeChapterId,
      tab: kept.studentTab,
      questionIndex: kept.activeQuestionIndex,
    })
    if (kept.panelMode === 'parent' && app.navigation.canAccessParentPanel()) state.panelMode = 'parent'
  }

  /** What the child or the parent is in the middle of goes first. */
  const isNeeded = (isManual: boolean) => app.parent.isBusy() || (wasJustPressed() && !isManual)

  async function reload(isManual: boolean) {
    if (isNeeded(isManual) || !(await isPageThere(app.server))) return void setTimeout(reload, LOOK_AGAIN_MS, isManual)
    announceNewPage()
    storeScreen()
    if (!yorunShell.run('syncNow', [])) location.replace(`${location.href.split(/[?#]/)[0]}?_ota=${Date.now()}`)
  }

  /** Packages come from the server's address outside, because the system fetches them and not this page. */
  function packageAddress(address = '/yorun.apk'): string | undefined {
    const whole = address.startsWith('http') ? address : (publicOrigin || ownOrigin()) + address
    return safeWebHref(`${whole}?_t=${Date.now()}`)
  }

  function downloadYorunApk(event: Event) {
    const address = packageAddress()
    if (!address) return
    const text = '📲 Tovin Yorun APK indiriliyor...'
    if (yorunShell.run('downloadAndInstallApk', [address])) showUpdateBanner(text, 15)
    else if (shell.run('downloadAndInstall', [address])) showUpdateBanner(`${text} Kurulum ekranı açılacak.`, 15)
    else return
    event.preventDefault()
  }

  function reportApkProgress(percent: number, message = '') {
    if (percent >= 0) {
      const text = `📲 Yeni Tovin Yorun APK İndiriliyor: %${percent} (${message || 'İndiriliyor'})`
      return showUpdateBanner(text, percent, percent >= 100 ? 6000 : undefined)
    }
    if (state.apkUpdating) {
      state.apkUpdating = false
      failed = { name: started.name, at: Date.now() }
      if (started.hashBefore) localStore.write(INSTALLED_KEY, started.hashBefore)
    }
    showUpdateBanner(`⚠️ APK Güncelleme Hatası: ${message}`, 100, 4000)
  }

  return { banner, status, checkSmartAutoUpdate, downloadYorunApk, reportApkProgress, restoreScreen }
}
