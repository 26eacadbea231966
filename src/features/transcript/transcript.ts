import { ref } from 'vue'
import type { Transcript } from './contract'

export function createTovinTranscriptModule(): Transcript {
  return { visibleMessageLimit: ref(120), scrollThoughtContainers: () => {} }
}
