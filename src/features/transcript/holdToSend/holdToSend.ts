/*
 * Turns a press of 1400 ms into one posted message. startHoldAction loads the address book if need
 * be, works out the recipient and counts on animation frames, while cancelHoldAction stops the
 * count and puts the button to rest. When the count is full, send asks for a recipient if none is
 * certain, posts the message and writes the outcome on the button. Two marks keep this in order:
 * hold is the press under way, and data-sent locks a button from the start of its sending until
 * that is cancelled or fails.
 */
import { isUnanswered } from '@/platform/requests/failures'
import type { Workspace } from '@/workspace'
import { codeTextOf } from '../clicks/codeBlock'
import type { HoldRecipient } from '../contract'
import { createAddressBook } from './addressBook'
import { fail, fill, label, preview, rest } from './buttonLook'
import { confirmRecipient } from './confirmRecipient'
import { blockAround, isBeingWritten } from './heldBlock'
import { findRecipient } from './recipients'

export const HOLD_DURATION_MS = 1400

interface Hold {
  button: HTMLElement
  frame: number
}

interface SendReply {
  success?: boolean
  status?: string
  error?: string
  detail?: string
  crm_synced_contacts?: unknown
}

/**
 * Sends a block of an answer as a message to a customer or a group. The button must be held, so that no slip of the
 * finger writes to anybody, and all the while it shows to whom the message will go.
 */
export function createHoldToSend(workspace: Pick<Workspace, 'server' | 'toast'>) {
  const addressBook = createAddressBook(workspace)
  let hold: Hold | null = null

  const resolveHoldRecipient = (button: HTMLElement) => findRecipient(blockAround(button), addressBook.known())

  async function startHoldAction(button: HTMLElement | null) {
    if (!button || button.dataset.sent || isBeingWritten(button)) return
    // A further press on the same button must not restart its count.
    if (hold?.button === button) return
    cancelHoldAction()
    const started: Hold = { button, frame: 0 }
    hold = started
    if (!addressBook.known()) {
      label(button, 'Alıcı aranıyor...')
      await addressBook.load()
      // The press may have ended during the load, or a new one begun. Comparing the object and not
      // the button also tells apart two presses on the same button.
      if (hold !== started) return
    }
    // Recipient and text are read once, before the count, so that what is sent is what the label
    // has shown.
    const recipient = resolveHoldRecipient(button)
    const message = codeTextOf(button)
    const startedAt = performance.now()

    function showProgress() {
      // The answer was drawn anew: another button stands there now.
      if (!button!.isConnected) return cancelHoldAction()
      // After 700 ms this is 50; the cap keeps a late frame from showing more than 100.
      const progress = Math.min(100, ((performance.now() - startedAt) / HOLD_DURATION_MS) * 100)
      fill(button!, progress)
      label(button!, `${Math.round(progress)}%${preview(recipient)}`)
      if (progress < 100) started.frame = requestAnimationFrame(showProgress)
      else {
        // Cleared before the sending, so that letting go now finds no hold and does not put the
        // button back to rest.
        hold = null
        void send(button!, recipient, message)
      }
    }
    showProgress()
  }

  function cancelHoldAction() {
    if (!hold) return
    cancelAnimationFrame(hold.frame)
    rest(hold.button)
    hold = null
  }

  async function send(button: HTMLElement, shown: HoldRecipient, message: string) {
    // Set before anything is awaited, so a second press during the request is ignored.
    button.dataset.sent = 'true'
    const recipient = confirmRecipient(shown, addressBook.known()?.groups[0]?.name)
    if (!recipient) {
      rest(button)
      workspace.toast.showGuideToast('Alıcı doğrulanmadığı için gönderim iptal edildi.', 'Gönderim İptal 🛡️', '⚠️')
      return
    }
    const address = addressOf(recipient)
    const name = recipient.displayName || address
    const channel = recipient.isViber ? 'viber' : 'whatsapp'
    button.dataset.state = 'sending'
    label(button, `İletiliyor (${name})...`)

    const reply = await workspace.server.post<SendReply>(`/api/${channel}/send`, { recipient: address, message })
    const { ok, body } = reply
    // Without a body, a failed reply counts as refused unless isUnanswered says otherwise; the
    // next branch takes the cases where the message may have gone.
    if (!body && !ok && !isUnanswered(reply)) return fail(button, 'Hata: İletilemedi')
    if (!body) {
      const advice = 'Mesaj yine de gitmiş olabilir: yinelemeden önce yazışmaya bakın.'
      workspace.toast.showGuideToast(advice, 'Yanıt Alınamadı', '⚠️')
      return fail(button, 'Bağlantı Hatası')
    }
    // Once there is a body, its success or status decides, not the HTTP result.
    if (!body.success && !['sent', 'queued'].includes(body.status ?? ''))
      return fail(button, `Hata: ${body.error || body.detail || 'İletilemedi'}`)

    delete button.dataset.state
    const channelName = recipient.isViber ? 'Viber' : 'WhatsApp'
    label(button, `✓ ${channelName} (${name})`)
    workspace.toast.showGuideToast(
      `Mesaj ${channelName} üzerinden iletildi (${name} — ${address}).`,
      `${channelName} İletildi ${recipient.isViber ? '🟣' : '🚀'}`,
      '✅',
    )
    const { recipientDigits: digits } = recipient
    const synced = body.crm_synced_contacts
    const crmSyncedContacts = Array.isArray(synced) ? synced : []
    const detail = { channel, recipient: address, digits, message, crmSyncedContacts }
    // Reached after a success alone; digits is empty when the message went to a group.
    window.dispatchEvent(new CustomEvent('tovin:crm-interaction-sent', { detail }))
  }

  function startHoldToSend() {
    const start = ({ target }: Event) =>
      startHoldAction(target instanceof Element ? target.closest<HTMLElement>('[data-pre-action=send-hold]') : null)
    document.addEventListener('pointerdown', (event) => event.button === 0 && start(event))
    // A key held down repeats its keydown, and after a failed sending such a repeat would start a
    // new hold without a new press.
    document.addEventListener('keydown', (event) => !event.repeat && ['Enter', ' '].includes(event.key) && start(event))
    // A finger that begins to scroll is still down, but its press is over.
    for (const end of ['pointerup', 'pointercancel', 'keyup']) document.addEventListener(end, cancelHoldAction)
    // Whoever sees a wrong name may leave the button before he lets go.
    document.addEventListener('pointermove', ({ clientX, clientY }) => {
      // A touch pointer stays captured by the element it first pressed, so the event's target
      // would not change; the coordinates tell what lies under the finger now.
      if (hold && !hold.button.contains(document.elementFromPoint(clientX, clientY))) cancelHoldAction()
    })
  }

  return { startHoldToSend, startHoldAction, cancelHoldAction, resolveHoldRecipient }
}

/**
 * A group takes precedence over digits. The number 306900000001 becomes +306900000001 for Viber
 * and stays bare for WhatsApp.
 */
function addressOf({ groupName, isViber, recipientDigits }: HoldRecipient): string {
  if (groupName) return `group:${groupName}`
  return isViber ? `+${recipientDigits}` : recipientDigits
}
