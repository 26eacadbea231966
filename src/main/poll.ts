import type { Workspace } from '@/workspace'

type Neighbours = Pick<Workspace, 'access' | 'catchingUp' | 'connections' | 'queue' | 'updates' | 'users'>

/** One look at the server, every 15 seconds. While nobody sees the page it rests, and goes on counting afterwards. */
export function createPoll({ access, connections, queue, catchingUp, updates, users }: Neighbours) {
  let looks = 0

  return function poll() {
    if (document.hidden) return
    looks++
    void catchingUp.checkActiveChatStatus()
    if (looks % 2 === 0) {
      void connections.fetchGoogleAccounts()
      // A tab that was uploading a file for a waiting prompt may have been closed since.
      void queue.resendUnconfirmed()
    }
    if (looks % 4 !== 0) return
    if (access.deviceStatus.value === 'approved') void users.fetchDevices()
    // Whoever is let into the workspace while the lock waits must find themselves on it.
    if (users.isAppSessionLocked.value) void users.fetchUsersList()
    void updates.checkForUpdates()
  }
}
