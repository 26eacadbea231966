import { ref } from 'vue'
import { copyTextWithFallback } from '@/platform/clipboard'
import { sanitizeUserPromptText } from '@/text/prompts/envelope'
import { shownTask } from '@/text/prompts/taskCard'
import { isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'

const CONFIRMED_FOR_MS = 2000

export function createCopying({ toast }: Pick<Workspace, 'toast'>) {
  const copiedMsgId = ref<string | null>(null)
  let timer: ReturnType<typeof setTimeout> | undefined

  async function copyMessageText(message: ChatMessage | null) {
    const text = message && textOf(message)
    if (!text) return
    if (!(await copyTextWithFallback(text.replace(/(?:^> )?\[!(?:NOTE|TIP|IMPORTANT|WARNING|CAUTION)\]\s*/gim, ''))))
      return console.warn('Kopyalama hatası:', message.id)
    copiedMsgId.value = message.id
    clearTimeout(timer)
    timer = setTimeout(() => (copiedMsgId.value = null), CONFIRMED_FOR_MS)
    const what = isPrompt(message) ? 'İstem' : 'Yanıt'
    toast.showGuideToast(`${what} metni panoya kopyalandı.`, 'Kopyalandı', '📋')
  }

  return { copiedMsgId, copyMessageText }
}

function textOf(message: ChatMessage): string {
  if (!isPrompt(message)) return message.text
  return shownTask(message)?.userText || sanitizeUserPromptText(message.text)
}
