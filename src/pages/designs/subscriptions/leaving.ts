import { shell } from '@/platform/shell'
import { leavePage } from '../../shared/leavePage'
import { askToBeClosed, isFramed } from '../shared/host'

/** While it is on, the phone's back key comes to this page. In a frame it is the key of the page around it. */
export function syncNativeBackIntercept(active: boolean) {
  if (!isFramed()) shell.call('setBackIntercept', [active])
}

/** Leaves by the way that the page was opened: a frame around it, the browser's history, or the root. */
export function leave() {
  syncNativeBackIntercept(false)
  if (!askToBeClosed()) leavePage()
}
