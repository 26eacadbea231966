import { userHeaders } from '@/platform/server'
import { tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { UserAccount } from '../contract'
import { closeTab } from '@/platform/lockRules'

/** What the server says about the person in front of this device. */
interface UserSession {
  authenticated?: boolean
  project_allowed?: boolean
  user?: UserAccount
  device_approved?: boolean
}

/** A tab that is not locked asks the server who is signed in. */
export async function lockUnlessSignedIn({ server, users }: Pick<Workspace, 'server' | 'users'>) {
  const { appLockRequired, isAppSessionLocked, currentUserAccount } = users
  if (isAppSessionLocked.value) return
  const headers = userHeaders()
  const { ok, body } = await server.get<UserSession>('/api/auth/user-session?project_id=tovin', { headers })
  // Whoever has signed in meanwhile was not asked about.
  const isOvertaken = userHeaders()['x-user-token'] !== headers['x-user-token']
  if (!ok || !body || isOvertaken) return
  if (body.authenticated === true && body.project_allowed !== false) {
    currentUserAccount.value = body.user ?? currentUserAccount.value
  } else if (appLockRequired.value) {
    isAppSessionLocked.value = true
    closeTab(tabStore)
  }
}
