import { defineComponent } from 'vue'
import { usePolling } from '@/platform/requests/polling'

/** As long as somebody sees that something is missing, the page tries to get it. */
export default defineComponent({
  props: { every: { type: Number, default: 3000 }, again: { type: Function, required: true } },
  setup({ every, again }) {
    usePolling(every, () => again())
    return () => null
  },
})
