import { ref } from 'vue'
import { notYet } from '@/platform/notYet'
import type { Viewport } from './contract'

export function createTovinViewportModule(): Viewport {
  return {
    isKeyboardOpen: ref(false),
    startViewport: notYet('startViewport'),
    dropKeyboard: notYet('dropKeyboard'),
    resetAllScrolls: notYet('resetAllScrolls'),
  }
}
