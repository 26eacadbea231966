import { notYet } from '@/platform/notYet'
import type { Menus } from './contract'

export function createTovinMenusModule(): Menus {
  return { openSettingsModalFromMenu: notYet('openSettingsModalFromMenu') }
}
