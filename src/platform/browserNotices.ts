/** What a notice may hold besides its title. The service worker's notices know more than the page's types say. */
type NoticeOptions = NotificationOptions & {
  renotify?: boolean
  vibrate?: number[]
  /** Where a click leads, also when the page is gone by then. */
  data?: { targetPayload: string }
}

type Way = (title: string, options: NoticeOptions, onClick?: () => void) => boolean | Promise<boolean>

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
 * Shows a notice outside the page, where the user has allowed it. The service worker finds the way back to a target that
 * stands in the notice; what else a click does, only the page knows. Phones show none but the worker's.
 */
export async function showBrowserNotice(title: string, options: NoticeOptions, onClick?: () => void) {
  if (!canShow() || Notification.permission !== 'granted') return
  for (const show of options.data ? [fromWorker, fromPage] : [fromPage, fromWorker])
    try {
      if (await show(title, options, onClick)) return
    } catch {
      // The other way is left. Whoever shows a notice has told it on the page, too.
    }
}

const fromWorker: Way = async (title, options) => {
  const worker = await navigator.serviceWorker?.getRegistration()
  if (worker?.active) await worker.showNotification(title, options)
  return Boolean(worker?.active)
}

const fromPage: Way = (title, options, onClick) => {
  const shown = new Notification(title, options)
  if (onClick)
    shown.onclick = () => {
      window.focus()
      onClick()
      shown.close()
    }
  return true
}
