import { ref } from 'vue'

/** A short notice. Each one brings a timer of its own, which takes away whatever is on show by then. */
export function useNotice(milliseconds: number) {
  const notice = ref('')
  function notify(text: string, duration = milliseconds) {
    notice.value = text
    setTimeout(() => (notice.value = ''), duration)
  }
  return { notice, notify }
}
