import { onScopeDispose, ref } from 'vue'

/** A line of text that goes by itself. A newer one takes its place and its time. */
export function createNotice(tellElsewhere: (words: string) => void) {
  const text = ref('')
  let timer: ReturnType<typeof setTimeout> | undefined
  let isGone = false

  /** Without a time it stays until the next one. What ends after the window was closed is told on the page. */
  function tell(words: string, forMs?: number) {
    if (isGone) return tellElsewhere(words)
    clearTimeout(timer)
    text.value = words
    if (forMs) timer = setTimeout(() => (text.value = ''), forMs)
  }

  onScopeDispose(() => {
    clearTimeout(timer)
    isGone = true
  })
  return { text, tell }
}
