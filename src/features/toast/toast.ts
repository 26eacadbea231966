import { ref, shallowRef } from 'vue'
import { orderFailureText } from '@/platform/requests/orderFailure'
import type { Toast, ToastLead } from './contract'
import { defaultTitle, headlineOf } from './headline'

const SHOWN_FOR_MS = 6000

export function createTovinToastModule(): Toast {
  const updateGuideToast = ref('')
  const guideToastTitle = ref(defaultTitle)
  const guideToastIcon = ref('')
  const guideToastLead = shallowRef<ToastLead>()
  let timer: ReturnType<typeof setTimeout> | undefined

  function showGuideToast(message: string, title = '', icon = '', lead?: ToastLead) {
    const headline = title ? { title, icon } : headlineOf(message ?? '')
    guideToastTitle.value = headline.title
    guideToastIcon.value = icon || headline.icon
    updateGuideToast.value = message
    guideToastLead.value = lead
    clearTimeout(timer)
    timer = setTimeout(closeGuideToast, SHOWN_FOR_MS)
  }

  function closeGuideToast() {
    updateGuideToast.value = ''
    guideToastIcon.value = ''
  }

  const tellOutcome: Toast['tellOutcome'] = (reply, done, failed) => {
    if (!reply.ok) showGuideToast(orderFailureText(reply, failed), 'Uyarı', '⚠️')
    else if (done) showGuideToast(done)
    return reply.ok
  }

  return {
    updateGuideToast,
    guideToastTitle,
    guideToastIcon,
    guideToastLead,
    showGuideToast,
    closeGuideToast,
    tellOutcome,
  }
}
