import { ref } from 'vue'
import { messengers } from '@/config/connections'
import { createDrafts } from '@/ui/fields/drafts'
import type { ViberStatus } from '@/wire/connections/viber'
import { createAction, type ServiceNeighbours } from '../actions/createAction'
import { createStatusRead } from '../actions/createStatusRead'

interface Message {
  recipient: string
  message: string
}

/** The owner's messenger account, which the server writes from. */
export function createViber(workspace: ServiceNeighbours) {
  const status = createStatusRead<ViberStatus>(workspace, '/api/viber/status', {
    complaint: 'fetchViberStatus failed:',
  })
  const drafts = createDrafts()
  const viberRecipientInput = drafts.field(
    () => 'viber recipient',
    () => messengers.viberRecipient,
  )
  const viberMessageInput = drafts.field(() => 'viber message')
  // A number outlives the page only with the message that is for it.
  if (!viberMessageInput.value) drafts.forget('viber recipient')
  const viberError = ref('')

  const send = createAction<Message>(workspace, {
    address: '/api/viber/send',
    lacks: ({ recipient, message }) => (!recipient || !message) && 'Lütfen alıcı numarası ve mesaj yazın.',
    body: (message) => message,
    reason: ['error', 'detail'],
    failed: { otherwise: 'Gönderim başarısız', unanswered: 'Hata: ' },
    error: viberError,
    // The next one may have been begun meanwhile.
    apply: (_, { message }) => void (viberMessageInput.value.trim() === message && (viberMessageInput.value = '')),
    done: (_, { recipient }) => `🟣 Viber mesajı iletildi: ${recipient}`,
    read: status.read,
  })

  return {
    viberData: status.status,
    knowledge: status.knowledge,
    isViberLoading: status.isReading,
    fetchViberStatus: status.read,
    viberRecipientInput,
    viberMessageInput,
    viberError,
    sendViberDirectMessage: (recipient = '', text = '') =>
      send.run({
        recipient: (recipient || viberRecipientInput.value).trim(),
        message: (text || viberMessageInput.value).trim(),
      }),
    isSendingViber: send.isBusy,
  }
}
