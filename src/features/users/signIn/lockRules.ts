import type { TextStore } from '@/platform/storage'

const REQUIRED = 'tovin_app_lock_required'
const ENFORCED = 'tovin_app_lock_enforced_v2'
export const UNLOCKED = 'tovin_session_unlocked'
export const USER_TOKEN = 'tovin_user_auth_token'

/** The lock is on until somebody switches it off. Each device has it switched on once, whatever was chosen before. */
export function isLockRequired(device: TextStore): boolean {
  if (device.read(ENFORCED) === '1' && device.read(REQUIRED) !== null) return device.read(REQUIRED) !== '0'
  device.write(ENFORCED, '1')
  device.write(REQUIRED, '1')
  return true
}

/** A tab opens behind the lock, unless somebody has signed in on it before. */
export function opensLocked(device: TextStore, tab: TextStore): boolean {
  const isUnlocked = tab.read(UNLOCKED) === '1' && Boolean(device.read(USER_TOKEN))
  return device.read(REQUIRED) !== '0' && !isUnlocked
}

export function requireLock(device: TextStore, tab: TextStore, isOn: boolean) {
  device.write(REQUIRED, isOn ? '1' : '0')
  // Who switches it on is signed in and stays so.
  if (isOn) tab.write(UNLOCKED, '1')
}
