import type { Lightbox } from './contract'

export function createTovinLightboxModule(): Lightbox {
  return {}
}
