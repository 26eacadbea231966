import type { Transcript } from './contract'

export function createTovinTranscriptModule(): Transcript {
  return {}
}
