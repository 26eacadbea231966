export const isFramed = () => window.parent !== window

/** Asks the page around this one to take its frame away. False where there is none: the page leaves by itself. */
export function askToBeClosed(): boolean {
  if (!isFramed()) return false
  // The page around this one may come from anywhere; the message tells it nothing.
  window.parent.postMessage({ type: 'tovin-close-preview' }, '*')
  try {
    ;(window.parent as Window & { closeInteractivePreviewModal?(): void }).closeInteractivePreviewModal?.()
  } catch {
    // A stranger's page keeps what it offers to itself.
  }
  return true
}
