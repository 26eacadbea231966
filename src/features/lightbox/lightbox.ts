import { notYet } from '@/platform/notYet'
import type { Lightbox } from './contract'

export function createTovinLightboxModule(): Lightbox {
  return { openLightbox: notYet('openLightbox') }
}
