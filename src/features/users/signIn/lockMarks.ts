import type { TextStore } from '@/platform/storage'
import { OPENED_BY, REQUIRED, UNLOCKED } from '@/platform/lockRules'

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
