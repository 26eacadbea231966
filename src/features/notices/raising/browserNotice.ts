import { isImageIcon } from '@/text/icons'

export interface BrowserNotice {
  title: string
  body: string
  targetPayload: string
  iconUrl: string
}

/** The service worker's notices know these, too. */
type WorkerNotice = NotificationOptions & { renotify: boolean; vibrate: number[] }

const canShow = () => typeof Notification !== 'undefined'

/** Asks for the permission to show notices, unless that was settled before. Nobody waits for the answer. */
export function askForPermission() {
  try {
    if (canShow() && Notification.permission === 'default') Notification.requestPermission().catch(() => {})
  } catch {
    // A page that may not ask stays without notices.
  }
}

/**
 * Shows a notice of the browser's, where the user has allowed it. The service worker shows it where there is one: then
 * its click finds the way back also when the page is gone.
 */
export async function dispatchWebBrowserNotification(notice: BrowserNotice, onClick: () => void) {
  if (!canShow() || Notification.permission !== 'granted') return
  const picture = isImageIcon(notice.iconUrl) ? notice.iconUrl : '/project-icons/tovin.png'
  const options: WorkerNotice = {
    body: notice.body,
    icon: picture,
    badge: picture,
    tag: `tovin-chat-${Date.now()}`,
    renotify: true,
    silent: false,
    vibrate: [120, 60, 180],
    data: { targetPayload: notice.targetPayload },
  }
  try {
    const worker = await navigator.serviceWorker?.getRegistration().catch(() => undefined)
    if (worker?.active) await worker.showNotification(notice.title, options)
    else showFromPage(notice.title, options, onClick)
  } catch {
    // The shell's notice, the chime and the feed have told it already.
  }
}

function showFromPage(title: string, options: NotificationOptions, onClick: () => void) {
  const shown = new Notification(title, options)
  shown.onclick = () => {
    window.focus()
    onClick()
    shown.close()
  }
}
