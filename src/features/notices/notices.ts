import type { Notices } from './contract'

export function createTovinNotificationCenterModule(): Notices {
  return {}
}
