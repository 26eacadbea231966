import type { Attachments } from './contract'

export function createTovinAttachmentsModule(): Attachments {
  return {}
}
