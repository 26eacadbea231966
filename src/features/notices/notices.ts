import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { Notices } from './contract'
import { createFeed } from './centre/feed'
import { createNotificationNavigation } from './following/navigation'
import { createParallelTasksList } from './parallelTasks/parallelTasks'
import { createAudio } from './raising/audio'

const gestures = ['pointerdown', 'touchstart', 'keydown']

type Neighbours = Pick<
  Workspace,
  | 'access'
  | 'catchingUp'
  | 'conversations'
  | 'notices'
  | 'overlays'
  | 'projects'
  | 'reading'
  | 'screens'
  | 'server'
  | 'transcript'
>

export function createTovinNoticesModule(workspace: Neighbours): Notices {
  const { loadNotificationsFeed, addNotificationToFeed, cells } = createFeed(workspace)
  const { onNotificationMessageFocus, navigation } = createNotificationNavigation(workspace)
  const audio = createAudio()
  const raising = later(async () =>
    (await import('./raising/raising')).createRaising(workspace, audio, addNotificationToFeed),
  )

  function startNotices() {
    loadNotificationsFeed()
    for (const gesture of gestures) addEventListener(gesture, audio.unlock, { passive: true })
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

  return {
    ...cells,
    ...navigation,
    ...createParallelTasksList(workspace),
    unlockNotificationAudio: audio.unlock,
    ...offer(
      raising,
      'showOrUpdateResponseNotification',
      'notifyAgentQuestion',
      'notifyAgentDecision',
      'clearChatNotification',
    ),
    startNotices,
  }
}
