// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { createMarkdown } from '../markdown/engine'
import { readBook } from './addressBook'
import { createHoldToSend } from './holdToSend'
import { findRecipient } from './recipients'

const stored = {
  contacts: [
    { name: 'Eleni', phone: '306900000001', pattern: 'Eleni|Ελένη' },
    { name: 'Murat', phone: '905000000002', pattern: 'Murat' },
    { name: 'Bozuk', phone: '1', pattern: '(' },
  ],
  viber_groups: [
    { name: 'Ekip Atina', short_name: 'Atina ekibi', pattern: 'atina ekibi' },
    { name: 'Ekip', pattern: 'ekibi|ekip' },
  ],
  own_phones: ['306900000000'],
  general_group: { region: 'Atina', name: 'Ekip', pattern: 'ekibi|ekip', regional_phrase: 'atina ekibi' },
}
const book = readBook(stored)
const block = { channel: 'whatsapp', recipient: '', near: '', message: '' }

it.each([
  [{ near: 'Eleni için:' }, { recipientDigits: '306900000001', displayName: 'Eleni', isViber: false }],
  [
    { near: 'Eleni ve Murat için:', message: '+30 6900000005' },
    { ambiguous: true, candidatesHint: 'Eleni (+306900000001), Murat (+905000000002)' },
  ],
  [
    { message: '+30 6900000000 yerine 0030 6900000005' },
    { recipientDigits: '306900000005', displayName: '+306900000005' },
  ],
  [{ near: 'Atina ekibine:' }, { groupName: 'Ekip Atina', displayName: 'Atina ekibi', isViber: true }],
  [{ near: 'Atina ekibi ve tüm ekip:' }, { ambiguous: true, candidatesHint: 'Ekip Atina, Ekip' }],
  [{ near: "Viber'da «Yeni Ofis» grubuna:" }, { groupName: 'Yeni Ofis', isGroup: true }],
  [{ recipient: 'group: Team A ', near: 'Eleni' }, { groupName: 'Team A' }],
  [{ recipient: '+30 690 000 0001' }, { recipientDigits: '306900000001', displayName: 'Eleni' }],
  [{ recipient: '+306900000000', message: 'Murat' }, { recipientDigits: '905000000002' }],
  [{ channel: '', message: 'Murat viber kullanıyor' }, { isViber: true }],
  [{}, { recipientDigits: '', groupName: '', displayName: '', ambiguous: false }],
])('finds who is meant in %j', (texts, expected) =>
  expect(findRecipient({ ...block, ...texts }, book)).toMatchObject(expected),
)

beforeEach(
  () =>
    void vi.useFakeTimers({ toFake: ['setTimeout', 'requestAnimationFrame', 'cancelAnimationFrame', 'performance'] }),
)
afterEach(() => void vi.useRealTimers())

function held(text: string, reply: unknown = { status: 'queued' }) {
  const net = fakeNetwork({ 'GET /api/settings/address-book': stored, 'POST /api/*': reply })
  const workspace = createWorkspace(net.network)
  const { startHoldAction, cancelHoldAction } = createHoldToSend(workspace)
  const toasts = vi.spyOn(workspace.toast, 'showGuideToast')
  document.body.innerHTML = createMarkdown(() => null).render(`${text}\n\n\`\`\`whatsapp\nSelam!\n\`\`\``)
  const button = document.querySelector<HTMLElement>('[data-pre-action=send-hold]')!
  const hold = async (ms: number) => {
    startHoldAction(button)
    await vi.advanceTimersByTimeAsync(ms)
    cancelHoldAction()
    await vi.advanceTimersByTimeAsync(50)
  }
  const label = () => button.querySelector('.btn-label')!.textContent
  return { ...net, button, hold, label, toasts }
}

it('sends when the button was held long enough, and only once', async () => {
  const { hold, label, sent } = held('Murat için:')
  await hold(1300)
  expect(sent('POST /api/whatsapp/send')).toHaveLength(0)
  expect(label()).toBe('Basılı Tut & Gönder')
  const heard = vi.fn()
  window.addEventListener('tovin:crm-interaction-sent', (event) => heard((event as CustomEvent).detail), { once: true })
  await hold(1500)
  await hold(1500)
  expect(sent('POST /api/whatsapp/send').map(({ body }) => body)).toEqual([
    { recipient: '905000000002', message: 'Selam!' },
  ])
  expect(label()).toBe('✓ WhatsApp (Murat)')
  expect(heard).toHaveBeenCalledWith(
    expect.objectContaining({ channel: 'whatsapp', digits: '905000000002', crmSyncedContacts: [] }),
  )
})

it('asks when nobody is certain, and sends nothing without an answer', async () => {
  const { hold, sent, toasts } = held('Müşteriye:')
  window.prompt = vi.fn().mockReturnValueOnce('ab').mockReturnValueOnce('group:Team A')
  await hold(1500)
  expect(toasts).toHaveBeenCalledWith('Alıcı doğrulanmadığı için gönderim iptal edildi.', 'Gönderim İptal 🛡️', '⚠️')
  await hold(1500)
  expect(sent('POST /api/viber/send').map(({ body }) => body.recipient)).toEqual(['group:Team A'])
})

it('can be held again when the server refused', async () => {
  const { hold, label, button } = held('Murat:', { status: 422, body: { detail: 'Kapalı' } })
  await hold(1500)
  expect(label()).toBe('Hata: Kapalı')
  expect(button.dataset).toMatchObject({ state: 'failed' })
  expect(button.dataset.sent).toBeUndefined()
})
