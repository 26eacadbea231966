import { onBeforeUnmount } from 'vue'
import type { Questions } from '@/ui/layers/questions'

/**
 * What the page says with `alert` stands in a dialog of our own, not in one that the browser signs with an address. Until
 * this code is there, the browser says it.
 */
export function useOwnAlerts({ ask }: Pick<Questions, 'ask'>) {
  const { alert } = window
  window.alert = (text: unknown) => void ask({ title: String(text), confirm: 'Tamam', cancel: '' })
  onBeforeUnmount(() => (window.alert = alert))
}
