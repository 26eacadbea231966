import { watch, type Ref } from 'vue'

/**
 * Gives the focus back to the button that opened a menu when the menu closes with the focus inside it: otherwise the
 * keyboard would start again at the top of the page.
 */
export function useMenuFocus(opener: Readonly<Ref<HTMLElement | null>>, isOpen: () => boolean) {
  watch(isOpen, (open) => {
    const isInside = opener.value?.parentElement?.contains(document.activeElement)
    if (!open && isInside) opener.value?.focus({ preventScroll: true })
  })
}
