import type { Workspace } from '@/workspace'
import { codeTextOf } from '../clicks/codeBlock'
import type { HoldRecipient } from '../contract'
import { createAddressBook } from './addressBook'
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
 * finger writes to anybody.
 */
export function createHoldToSend(workspace: Pick<Workspace, 'server' | 'toast'>) {
  const addressBook = createAddressBook(workspace)
  let hold: Hold | null = null

  const resolveHoldRecipient = (button: HTMLElement): HoldRecipient =>
    findRecipient(blockOf(button), addressBook.known())

  function startHoldAction(button: HTMLElement | null) {
    if (!button || button.dataset.sent) return
    if (hold?.button === button) return
    cancelHoldAction()
    void addressBook.load()
    const startedAt = performance.now()
    const started: Hold = { button, frame: 0 }
    hold = started

    function showProgress() {
      const progress = Math.min(100, ((performance.now() - startedAt) / HOLD_DURATION_MS) * 100)
      fill(button!, progress)
      label(button!, `${Math.round(progress)}%${preview(resolveHoldRecipient(button!))}`)
      if (progress < 100) started.frame = requestAnimationFrame(showProgress)
      else {
        hold = null
        void send(button!)
      }
    }
    showProgress()
  }

  function cancelHoldAction() {
    if (!hold) return
    cancelAnimationFrame(hold.frame)
    fill(hold.button, 0)
    if (!hold.button.dataset.sent) label(hold.button, restLabel(hold.button.dataset.sendChannel === 'viber'))
    hold = null
  }

  async function send(button: HTMLElement) {
    button.dataset.sent = 'true'
    await addressBook.load()
    const recipient = confirmed(resolveHoldRecipient(button), addressBook.known().groups[0]?.name ?? '')
    if (!recipient) {
      rest(button)
      workspace.toast.showGuideToast('Alıcı doğrulanmadığı için gönderim iptal edildi.', 'Gönderim İptal 🛡️', '⚠️')
      return
    }
    const address = addressOf(recipient)
    const name = recipient.displayName || address
    const channel = recipient.isViber ? 'viber' : 'whatsapp'
    const message = codeTextOf(button)
    button.dataset.state = 'sending'
    label(button, `İletiliyor (${name})...`)

    const { ok, status, body } = await workspace.server.post<SendReply>(`/api/${channel}/send`, {
      recipient: address,
      message,
    })
    if (!body) return fail(button, status && !ok ? 'Hata: İletilemedi' : 'Bağlantı Hatası')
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
    window.dispatchEvent(new CustomEvent('tovin:crm-interaction-sent', { detail }))
  }

  function startHoldToSend() {
    const start = ({ target }: Event) =>
      startHoldAction(target instanceof Element ? target.closest<HTMLElement>('[data-pre-action=send-hold]') : null)
    for (const press of ['mousedown', 'touchstart']) document.addEventListener(press, start, { passive: true })
    for (const release of ['mouseup', 'touchend', 'touchcancel']) document.addEventListener(release, cancelHoldAction)
  }

  return { startHoldToSend, startHoldAction, cancelHoldAction, resolveHoldRecipient }
}

/** The recipient as the answer names it without a doubt, else as the user types it; null when there is none. */
function confirmed(found: HoldRecipient, exampleGroup: string): HoldRecipient | null {
  if (!found.ambiguous && (found.recipientDigits || found.groupName)) return found
  const question = found.ambiguous
    ? `Bu mesajda birden fazla alıcı görünüyor (${found.candidatesHint}).\nHedef telefon numarasını veya Viber grup adını girin:`
    : `Alıcı otomatik tespit edilemedi.\nHedef telefon numarası (+3069...) veya Viber grup adı (ör. ${exampleGroup}) girin:`
  const typed = ask(question)
  const nobody = { ...found, ambiguous: false, displayName: '', recipientDigits: '', groupName: '' }
  const digits = typed.replace(/\D/g, '')
  if (digits.length >= 10 && /^[\d\s+()-]+$/.test(typed)) return { ...nobody, recipientDigits: digits }
  const groupName = typed.replace(/^group:/i, '').trim()
  return groupName.length >= 3 ? { ...nobody, groupName, isGroup: true, isViber: true } : null
}

function ask(question: string): string {
  try {
    return window.prompt(question)?.trim() ?? ''
  } catch {
    return ''
  }
}

function addressOf({ groupName, isViber, recipientDigits }: HoldRecipient): string {
  if (groupName) return `group:${groupName}`
  return isViber ? `+${recipientDigits}` : recipientDigits
}

const preview = ({ ambiguous, displayName }: HoldRecipient) =>
  !ambiguous && displayName ? ` → ${displayName}` : ' → Alıcı Onayı...'

function blockOf(button: HTMLElement) {
  const { sendChannel: channel = '', sendRecipient: recipient = '' } = button.dataset
  const block = button.closest('.tovin-pre-wrapper')
  const message =
    block?.closest('.chat-message-bubble, .message-bubble, .prose, [data-message-id]') ?? block?.parentElement
  const above = block?.previousElementSibling
  const near = [above?.previousElementSibling, above].map((element) => `${element?.textContent ?? ''}\n`).join('')
  return { channel, recipient, near, message: message?.textContent ?? '' }
}

function label(button: HTMLElement, text: string) {
  const element = button.querySelector('.btn-label')
  if (element) element.textContent = text
}

function fill(button: HTMLElement, progress: number) {
  const element = button.querySelector<HTMLElement>('.hold-progress-fill')
  if (element) element.style.width = `${progress}%`
}

const restLabel = (isViber: boolean) => (isViber ? 'Basılı Tut & Viber Gönder' : 'Basılı Tut & Gönder')

function rest(button: HTMLElement) {
  delete button.dataset.sent
  delete button.dataset.state
  fill(button, 0)
  label(button, restLabel(button.dataset.sendChannel === 'viber'))
}

function fail(button: HTMLElement, text: string) {
  delete button.dataset.sent
  button.dataset.state = 'failed'
  fill(button, 0)
  label(button, text)
}
