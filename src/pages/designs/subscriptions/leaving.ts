import { shell } from '@/platform/shell'

/** While it is on, the phone's back key comes to this page. */
export const syncNativeBackIntercept = (active: boolean) => shell.call('setBackIntercept', [active])

const FALLBACK = 280

/** Leaves by the way that the page was opened: a frame around it, the browser's history, or the root. */
export function leave() {
  syncNativeBackIntercept(false)
  if (isClosedByHost()) return
  if (history.length > 1) {
    history.back()
    setTimeout(() => location.assign('/'), FALLBACK)
  } else location.assign('/')
}

function isClosedByHost() {
  if (window.parent === window) return false
  try {
    // The page around this one may come from anywhere; the message tells it nothing.
    window.parent.postMessage({ type: 'tovin-close-preview' }, '*')
    const host = window.parent as Window & { closeInteractivePreviewModal?(): void }
    if (typeof host.closeInteractivePreviewModal !== 'function') return false
    host.closeInteractivePreviewModal()
    return true
  } catch {
    return false
  }
}
