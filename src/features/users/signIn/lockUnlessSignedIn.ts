import { closeTab } from '@/platform/lockRules'
import { accountHere, beginPage } from '@/platform/places'
import { inTime } from '@/platform/requests/patience'
import { tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { UserAccount } from '../contract'
import { keepAccount } from './lockMarks'

/** What the server says about the person in front of this device. */
interface UserSession {
  authenticated?: boolean
  project_allowed?: boolean
  user?: UserAccount
  device_approved?: boolean
}

const signInEnded = 'Oturumunuz sona erdi. Devam etmek için yeniden giriş yapın.'
const shutOut = 'Bu cihaz veya kullanıcı için Tovin erişimi kaldırıldı.'

/**
 * Asks the server who is signed in. Without the lock, a device may be used by whoever has it, but not with a sign-in that
 * has ended: its user has got another PIN, or has left.
 */
export async function lockUnlessSignedIn({ server, users }: Pick<Workspace, 'server' | 'users'>) {
  const { appLockRequired, isAppSessionLocked, currentUserAccount, userLoginError } = users
  const token = users.userToken()
  // Whose a sign-in is that stands alone, and so all that lies here, must be known before the next one signs in.
  if (isAppSessionLocked.value && (accountHere() || !token)) return
  const { ok, body } = await server.get<UserSession>('/api/auth/user-session?project_id=tovin', inTime())
  // Whoever has signed in meanwhile was not asked about. Before the device was let in, nobody at it was known.
  if (!ok || !body || users.userToken() !== token || body.device_approved === false) return
  const { authenticated, project_allowed, user } = body
  const hasEnded = authenticated === false
  if (token && (hasEnded || (project_allowed === false && appLockRequired.value))) {
    userLoginError.value = hasEnded ? signInEnded : shutOut
    isAppSessionLocked.value = true
    closeTab(tabStore)
  } else if (user && authenticated === true && project_allowed !== false) {
    if (accountHere()) return void (currentUserAccount.value = user)
    currentUserAccount.value = keepAccount(user)
    beginPage()
    void users.lookWhoIsHere()
  }
}
