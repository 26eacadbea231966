import { fitSlides } from './carousel/fitSlides'
import { applySafeAreaInsets } from './frame/safeArea'
import type { LearningApp } from './learningApp'

const CHECK_FOR_UPDATES_EVERY_MS = 12_000
/** A screen that was turned needs a moment until it has its new measures. */
const TURNED_AFTER_MS = 120

/** Everything that runs by itself, in the order in which it begins. What asks the server does not hold up the next. */
export function startLearningApp(app: LearningApp, mount: () => void) {
  followScreen()
  listenToShell(app)
  addEventListener('storage', () => {
    app.store.followOtherTabs()
    app.settle()
  })
  app.signIn.loadSavedAuthSession()
  app.settle()
  mount()

  void app.device.checkDeviceAuthorization()
  void app.store.syncFromServer()
  void app.signIn.fetchPublicProfiles()
  const check = () => void app.updates.checkSmartAutoUpdate()
  check()
  setInterval(check, CHECK_FOR_UPDATES_EVERY_MS)
  addEventListener('focus', check)
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'visible') check()
  })
}

function followScreen() {
  const follow = () => {
    applySafeAreaInsets()
    fitSlides()
  }
  applySafeAreaInsets()
  addEventListener('resize', follow)
  addEventListener('app-viewport-resize', applySafeAreaInsets)
  addEventListener('orientationchange', () => setTimeout(follow, TURNED_AFTER_MS))
  document.addEventListener('click', enforceLandscapeLock, { once: true })
}

/** Only some systems can, and only after a touch; the notice on an upright phone is there for the others. */
async function enforceLandscapeLock() {
  const { orientation } = screen as { orientation?: { lock?(to: string): Promise<void> } }
  await orientation?.lock?.('landscape').catch(() => {})
}

function listenToShell({ updates }: LearningApp) {
  Object.assign(window, {
    __onYorunApkProgress: updates.reportApkProgress,
    onYorunUpdateProgress: (percent: number) => updates.reportApkProgress(percent, 'İndiriliyor'),
    onYorunUpdateComplete: () => updates.reportApkProgress(100, 'Tamamlandı'),
    onYorunUpdateError: (message?: string) => updates.reportApkProgress(-1, message || 'Hata'),
  })
}
