import { shallowRef, type Ref } from 'vue'

const SHOWN_FOR_MS = 2300

export interface Toast {
  id: number
  message: string
}

/** The one kind of short notice: the newest stands lowest. */
export interface Toasts {
  list: Readonly<Ref<Toast[]>>
  showXpToast(message: string): void
}

export function createToasts(): Toasts {
  const list = shallowRef<Toast[]>([])
  let last = 0
  return {
    list,
    showXpToast(message) {
      const toast = { id: ++last, message }
      list.value = [...list.value, toast]
      setTimeout(() => (list.value = list.value.filter((one) => one !== toast)), SHOWN_FOR_MS)
    },
  }
}
