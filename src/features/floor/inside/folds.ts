import { ref } from 'vue'

/** Which rows of a list are folded out. What was never touched is as it is at first. */
export function createFolds<Key extends string | number>(isOpenAtFirst = false) {
  const flags = ref({}) as { value: Partial<Record<Key, boolean>> }
  const isOpen = (key: Key) => flags.value[key] ?? isOpenAtFirst
  const set = (key: Key, open: boolean) => void (flags.value = { ...flags.value, [key]: open })
  return { flags, isOpen, set, toggle: (key: Key) => set(key, !isOpen(key)) }
}
