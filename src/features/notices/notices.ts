import type { Workspace } from '@/workspace'
import type { Notices } from './contract'
import { createFeed } from './centre/feed'
import { createNotificationNavigation } from './following/navigation'
import { createParallelTasksList } from './parallelTasks/parallelTasks'
import { createRaising } from './raising/raising'

const gestures = ['pointerdown', 'touchstart', 'keydown']

export function createTovinNotificationCenterModule(workspace: Workspace): Notices {
  const { loadNotificationsFeed, addNotificationToFeed, cells } = createFeed(workspace)
  const { onNotificationMessageFocus, navigation } = createNotificationNavigation(workspace)
  const raising = createRaising(workspace, addNotificationToFeed)

  function startNotices() {
    loadNotificationsFeed()
    for (const gesture of gestures) addEventListener(gesture, raising.unlockNotificationAudio, { passive: true })
    window.onNotificationMessageFocus = onNotificationMessageFocus
    listenToServiceWorker()
  }

  /** It hears the clicks on browser notices, also while no page is open. */
  function listenToServiceWorker() {
    const worker = navigator.serviceWorker
    worker?.register('/sw.js').catch(() => {})
    worker?.addEventListener('message', ({ data }: MessageEvent) => {
      if (data?.type === 'TOVIN_NOTIFICATION_CLICK') onNotificationMessageFocus(data.targetPayload)
    })
  }

  return { ...cells, ...raising, ...navigation, ...createParallelTasksList(workspace), startNotices }
}
