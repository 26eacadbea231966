import { ref } from 'vue'
import { plainTextHtml } from '@/text/html'
import type { Transcript } from './contract'

export function createTovinTranscriptModule(): Transcript {
  return {
    renderMarkdown: plainTextHtml,
    visibleMessageLimit: ref(120),
    scrollThoughtContainers: () => {},
  }
}
