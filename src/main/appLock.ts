import { ownerAccount } from '@/config/owner'
import type { UserAccount } from '@/features/users/contract'
import { userHeaders } from '@/platform/server'
import { localStore, tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'

const UNLOCKED = 'tovin_session_unlocked'
const PROMPT_AFTER_MS = 400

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

/** Asks for face or finger where that was used last, else puts the cursor into the password field. */
export function offerSignIn({ menus, users }: Workspace) {
  if (!users.isAppSessionLocked.value) return
  const user = localStore.read('tovin_biometric_default_user') || users.userLoginUsername.value || ownerAccount.username
  const wasBiometric = localStore.read('tovin_last_login_method') === 'biometric'
  if (!users.isDeviceBiometricSupported.value || !wasBiometric || !users.isUserBiometricEnrolled(user))
    return void menus.focusLockScreenPassword()
  setTimeout(() => {
    if (users.isAppSessionLocked.value && !users.isBiometricAuthenticating.value) void users.loginWithBiometric(user)
  }, PROMPT_AFTER_MS)
}
