import { nextTick, onMounted, useTemplateRef, watch } from 'vue'

/** Moves a list so that its chosen row can be seen, without moving the page around it. */
export function useChosenInView(listName: string, chosen: () => string) {
  const list = useTemplateRef<HTMLElement>(listName)

  async function show() {
    await nextTick()
    const row = list.value?.querySelector('.chosen')?.getBoundingClientRect()
    if (!list.value || !row) return
    const frame = list.value.getBoundingClientRect()
    // Not so near to the edge that it fades there.
    const room = 44
    list.value.scrollBy({
      left: row.left < frame.left || row.right > frame.right ? row.left - frame.left - room : 0,
      top: row.top < frame.top || row.bottom > frame.bottom ? row.top - frame.top - 16 : 0,
    })
  }
  onMounted(show)
  watch(chosen, show)
}
