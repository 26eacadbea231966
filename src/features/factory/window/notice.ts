import { onScopeDispose, ref } from 'vue'

/** A line of text that goes by itself. A newer one takes its place and its time. */
export function createNotice() {
  const text = ref('')
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Without a time it stays until the next one. */
  function tell(words: string, forMs?: number) {
    clearTimeout(timer)
    text.value = words
    if (forMs) timer = setTimeout(() => (text.value = ''), forMs)
  }

  onScopeDispose(() => clearTimeout(timer))
  return { text, tell }
}
