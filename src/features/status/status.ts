import { notYet } from '@/platform/notYet'
import type { Status } from './contract'

export function createTovinStatusModule(): Status {
  return {
    checkActiveChatStatus: notYet('checkActiveChatStatus'),
    syncNativeBackgroundState: notYet('syncNativeBackgroundState'),
  }
}
