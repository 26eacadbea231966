import { ACCOUNT, OPENED_BY, REQUIRED, UNLOCKED } from '@/platform/lockRules'
import { localStore, type TextStore } from '@/platform/storage'
import type { UserAccount } from '../contract'

/** Who works at the device from now on. What opens his account is not kept with it. */
export function keepAccount({ pin: _pin, token: _token, ...known }: UserAccount): UserAccount {
  const account = { ...known, id: String(known.id || `usr_${known.username}`) }
  localStore.writeJson(ACCOUNT, account)
  return account
}

/** Until the tab is closed or locked, a reload opens it for this user without a question. */
export function openTab(tab: TextStore, userId: string) {
  tab.write(UNLOCKED, '1')
  tab.write(OPENED_BY, userId)
}

export function requireLock(device: TextStore, tab: TextStore, isOn: boolean, userId: string) {
  device.write(REQUIRED, isOn ? '1' : '0')
  // Who switches it on is signed in and stays so.
  if (isOn) openTab(tab, userId)
}
