import { localStore, tabStore } from '@/platform/storage'
import type { UserAccount, Users } from '../contract'
import { isAdministrator } from '../rights'
import { ACCOUNT, closeTab, isLockRequired, isTakenOver, REQUIRED } from '@/platform/lockRules'

/** What is decided about the lock in one tab holds in all, and what one person has opened is not left to the next. */
export function followOtherTabs(users: Users) {
  function look() {
    users.appLockRequired.value = isLockRequired(localStore)
    if (users.appLockRequired.value && isTakenOver(localStore, tabStore)) lock()
    goAlong()
  }

  function lock() {
    closeTab(tabStore)
    users.isAppSessionLocked.value = true
    users.userLoginError.value = 'Bu cihazda başka bir kullanıcı giriş yaptı. Devam etmek için yeniden giriş yapın.'
  }

  /** The device is whose it was last, here as after a reload. */
  function goAlong() {
    const account = localStore.readJson<UserAccount>(ACCOUNT)
    if (!account?.id || account.id === users.currentUserAccount.value.id) return
    users.currentUserAccount.value = account
    users.isAdminAuthenticated.value = isAdministrator(account)
  }

  window.addEventListener('storage', ({ key }) => (key === null || key === ACCOUNT || key === REQUIRED) && look())
  // A tab that slept may have heard nothing.
  document.addEventListener('visibilitychange', look)
  look()
}
