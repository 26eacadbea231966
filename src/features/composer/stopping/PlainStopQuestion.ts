import { watch } from 'vue'
import { useWorkspace } from '@/workspace'

const A_MOMENT_MS = 700

/** Lets the browser ask as long as the dialog's code has not come: without a line, the press would do nothing. */
export default {
  setup() {
    const { composer } = useWorkspace()
    const isAsked = () => composer.showConfirmCancelModal && composer.confirmCancelType === 'stop'
    watch(
      isAsked,
      (_, __, whenOver) => {
        const timer = setTimeout(() => {
          if (!isAsked()) return
          if (confirm('⏹ İstem Yanıtını Durdur?')) composer.executeConfirmedCancel()
          else composer.cancelConfirmationDialog()
        }, A_MOMENT_MS)
        whenOver(() => clearTimeout(timer))
      },
      { immediate: true },
    )
    return () => null
  },
}
