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
