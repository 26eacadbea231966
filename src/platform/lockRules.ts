import type { TextStore } from './storage'

export const REQUIRED = 'tovin_app_lock_required'
const ENFORCED = 'tovin_app_lock_enforced_v2'
export const UNLOCKED = 'tovin_session_unlocked'
export const OPENED_BY = 'tovin_session_opened_by'
export const USER_TOKEN = 'tovin_user_auth_token'
export const ACCOUNT = 'tovin_current_user_account'
/** With these words begins the page of somebody who has just signed in on another one's. */
export const GREETING = 'tovin_greeting'

/** The lock is on until somebody switches it off. Each device has it switched on once, whatever was chosen before. */
export function isLockRequired(device: TextStore): boolean {
  if (device.read(ENFORCED) === '1' && device.read(REQUIRED) !== null) return device.read(REQUIRED) !== '0'
  device.write(ENFORCED, '1')
  device.write(REQUIRED, '1')
  return true
}

/** A tab opens behind the lock, unless whoever is signed in on the device has opened it before, or a moment ago. */
export function opensLocked(device: TextStore, tab: TextStore, greeting: string | null = null): boolean {
  const isSignedIn = Boolean(greeting || device.read(USER_TOKEN))
  const isUnlocked = tab.read(UNLOCKED) === '1' && isSignedIn && !isTakenOver(device, tab)
  return device.read(REQUIRED) !== '0' && !isUnlocked
}

/**
 * Somebody else has signed in on the device since this tab was opened. All its tabs share one sign-in: this one would
 * work with rights that are not for whoever sits before it.
 */
export function isTakenOver(device: TextStore, tab: TextStore): boolean {
  const openedBy = tab.read(OPENED_BY)
  const signedIn = device.readJson<{ id?: string }>(ACCOUNT)?.id
  return tab.read(UNLOCKED) === '1' && Boolean(openedBy && signedIn) && openedBy !== signedIn
}

export const closeTab = (tab: TextStore) => tab.remove(UNLOCKED)
