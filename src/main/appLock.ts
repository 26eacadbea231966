import type { UserAccount } from '@/features/users/contract'
import { userHeaders } from '@/platform/server'
import { tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'

const UNLOCKED = 'tovin_session_unlocked'

/** What the server says about the person in front of this device. */
interface UserSession {
  authenticated?: boolean
  project_allowed?: boolean
  user?: UserAccount
  device_approved?: boolean
}

/** A tab that was not unlocked is locked at once; the others ask the server who is signed in. */
export async function lockUnlessSignedIn({ server, users }: Workspace) {
  const { appLockRequired, isAppSessionLocked, currentUserAccount } = users
  if (appLockRequired.value && tabStore.read(UNLOCKED) !== '1') return void (isAppSessionLocked.value = true)
  const path = '/api/auth/user-session?project_id=tovin'
  const { ok, body } = await server.get<UserSession>(path, { headers: userHeaders() })
  if (!ok || !body) return
  if (body.authenticated === true && body.project_allowed !== false) {
    currentUserAccount.value = body.user ?? currentUserAccount.value
  } else if (appLockRequired.value) {
    isAppSessionLocked.value = true
    tabStore.remove(UNLOCKED)
  }
}
