/*
 * Brings a click on a browser notice back into the application, also when no page of it is open any more. It answers no
 * requests and keeps nothing.
 */

self.addEventListener('install', () => self.skipWaiting())
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()))

self.addEventListener('notificationclick', (event) => {
  const { notification } = event
  notification.close()
  event.waitUntil(openTarget(String(notification.data?.targetPayload ?? '')))
})

async function openTarget(targetPayload) {
  const windows = await self.clients.matchAll({ type: 'window', includeUncontrolled: true })
  // Framed pages and those with an address of their own are listed as well, and nobody in them listens.
  const page = windows.find((client) => new URL(client.url).pathname === '/' && 'focus' in client)
  if (page) {
    await page.focus().catch(() => {})
    page.postMessage({ type: 'TOVIN_NOTIFICATION_CLICK', targetPayload })
  } else if (self.clients.openWindow) {
    // The target is only a value here: whatever it holds, the address stays on this origin.
    await self.clients.openWindow(targetPayload ? `/?notif_target=${encodeURIComponent(targetPayload)}` : '/')
  }
}
