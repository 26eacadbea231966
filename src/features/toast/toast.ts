import { ref } from 'vue'
import { failureText } from '@/platform/requests/failures'
import type { Toast } from './contract'
import { defaultTitle, headlineOf } from './headline'

const SHOWN_FOR_MS = 6000

export function createTovinToastModule(): Toast {
  const updateGuideToast = ref('')
  const guideToastTitle = ref(defaultTitle)
  const guideToastIcon = ref('')
  let timer: ReturnType<typeof setTimeout> | undefined

  function showGuideToast(message: string, title = '', icon = '') {
    const headline = title ? { title, icon } : headlineOf(message ?? '')
    guideToastTitle.value = headline.title
    guideToastIcon.value = icon || headline.icon
    updateGuideToast.value = message
    clearTimeout(timer)
    timer = setTimeout(closeGuideToast, SHOWN_FOR_MS)
  }

  function closeGuideToast() {
    updateGuideToast.value = ''
    guideToastIcon.value = ''
  }

  const tellOutcome: Toast['tellOutcome'] = (reply, done, failed) => {
    if (!reply.ok) showGuideToast(failureText(reply, failed), 'Uyarı', '⚠️')
    else if (done) showGuideToast(done)
    return reply.ok
  }

  return { updateGuideToast, guideToastTitle, guideToastIcon, showGuideToast, closeGuideToast, tellOutcome }
}
