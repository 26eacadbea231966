import { notYet } from '@/platform/notYet'
import type { Screens } from './contract'

export function createTovinScreensModule(): Screens {
  return { switchMainScreen: notYet('switchMainScreen') }
}
