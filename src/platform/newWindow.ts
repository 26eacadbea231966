const REMOVE_AFTER_MS = 1000

/** Opens an address in a window that knows nothing of this page, or saves it under the given name. */
export function openNewWindow(address: string, download?: string) {
  const link = document.createElement('a')
  link.href = address
  link.target = '_blank'
  link.rel = 'noopener noreferrer'
  link.hidden = true
  if (download) link.download = download
  document.body.append(link)
  link.click()
  setTimeout(() => link.remove(), REMOVE_AFTER_MS)
}

/**
 * The same, but where the browser allows no new window, the address opens in place of this page. The window is opened
 * empty first: one that is opened without an opener does not tell whether it is there.
 */
export function openNewWindowOrLeave(address: string) {
  const opened = window.open('', '_blank')
  if (!opened) return location.assign(address)
  opened.opener = null
  opened.location.replace(address)
}
