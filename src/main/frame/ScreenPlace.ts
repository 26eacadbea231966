import { h } from 'vue'
import Spinner from '@/ui/Spinner.vue'

/** Fills the place of a screen that is on its way. */
export const ScreenPlace = () => h('div', { class: 'grid size-full place-items-center' }, h(Spinner))
