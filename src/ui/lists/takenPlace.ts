import { nextTick, watch } from 'vue'

/**
 * Where a detail takes the place of its list, `firstInDetail` gets the focus, and what led there gets it back. If the
 * detail was reached on another way, `firstInList` does.
 */
export function useTakenPlace(
  isTaken: () => boolean,
  firstInDetail: () => HTMLElement | null | undefined,
  firstInList?: () => HTMLElement | null | undefined,
) {
  let focusedBefore: Element | null = null
  watch(isTaken, async (taken) => {
    if (taken) focusedBefore = document.activeElement
    await nextTick()
    const target = taken ? firstInDetail() : focusedBefore?.isConnected ? focusedBefore : firstInList?.()
    if (target instanceof HTMLElement) target.focus({ preventScroll: true })
  })
}
