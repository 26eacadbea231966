import { shell } from '@/platform/shell'
import { askToBeClosed, isFramed } from '../shared/host'

/** While it is on, the phone's back key comes to this page. In a frame it is the key of the page around it. */
export function syncNativeBackIntercept(active: boolean) {
  if (!isFramed()) shell.call('setBackIntercept', [active])
}

const FALLBACK = 280

/** Leaves by the way that the page was opened: a frame around it, the browser's history, or the root. */
export function leave() {
  syncNativeBackIntercept(false)
  if (askToBeClosed()) return
  if (history.length > 1) {
    history.back()
    const fallback = setTimeout(() => location.assign('/'), FALLBACK)
    // A browser that keeps the page would take up the waiting when somebody returns to it.
    addEventListener('pagehide', () => clearTimeout(fallback), { once: true })
  } else location.assign('/')
}
