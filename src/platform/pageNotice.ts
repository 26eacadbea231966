/**
 * Shows a notice of the system's, where the user has allowed the page to. Phones offer that only to service workers:
 * there, and wherever else it fails, nothing happens.
 */
export function showPageNotice(title: string, body: string, onClick?: () => void) {
  try {
    if (typeof Notification === 'undefined' || Notification.permission !== 'granted') return
    const notice = new Notification(title, { body })
    if (onClick) notice.onclick = onClick
  } catch {
    // The toast has said it already.
  }
}
