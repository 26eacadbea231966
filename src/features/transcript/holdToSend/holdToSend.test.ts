// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { createMarkdown } from '../markdown/createMarkdown'
import { createGrowingText } from '../markdown/growingText'
import { createTextElement } from '../textElement'
import { readBook } from './addressBook'
import { createHoldToSend } from './holdToSend'
import { findRecipient } from './recipients'

/**
 * The two groups overlap: the pattern of "Ekip" also matches "Atina ekibi". The contact "Bozuk"
 * has a pattern that is no valid regular expression, and readBook must get past it for any test
 * here to run.
 */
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

// Each row overrides fields of an empty block, and toMatchObject checks just the fields that the
// row names. The search goes from recipient to near to message and stops at the first that yields
// anything, even a doubt: with Eleni and Murat in near, the number in message is not looked at. In
// "Atina ekibine:" both groups match, but nothing general is left once the regional phrase is cut
// out, so "Ekip Atina" remains alone; "tüm ekip" survives the cut and keeps both as candidates.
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
  [{ near: '+30 690 000 0005 5 koli istedi' }, { recipientDigits: '306900000005' }],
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

// The hold reads performance.now() inside animation frames, so both must be faked together for its
// count to advance with the timers.
beforeEach(
  () =>
    void vi.useFakeTimers({ toFake: ['setTimeout', 'requestAnimationFrame', 'cancelAnimationFrame', 'performance'] }),
)
afterEach(() => void vi.useRealTimers())

/**
 * Names a contact and holds a number that is not the owner's. If the search read a block's own
 * words it would find that number, and the test that expects a question would fail.
 */
const message = 'Selam! Murat, yeni numaramız +30 690 000 0009.'

/**
 * Builds a page with an answer whose last block is the message, and hands back that block's button
 * with the means to hold it. By default the server queues the message and the address book is the
 * stored one.
 */
function held(text: string, reply: unknown = { status: 'queued' }, addressBook: unknown = stored) {
  const net = fakeNetwork({ 'GET /api/settings/address-book': addressBook, 'POST /api/*': reply })
  const workspace = createWorkspace(net.network)
  const { startHoldAction, cancelHoldAction, startHoldToSend } = createHoldToSend(workspace)
  const toasts = vi.spyOn(workspace.toast, 'showGuideToast')
  document.body.innerHTML = '<div class="prose-dark"></div>'
  const answer = createTextElement(document.querySelector('.prose-dark')!)
  const grow = createGrowingText(createMarkdown(() => null))
  // As it is written: word by word.
  const markdown = `${text}\n\n\`\`\`whatsapp\n${message}\n\`\`\`\n`
  // Each slice ends just after a white space, and the markdown ends with a line break, so the last
  // slice is the whole text.
  for (const { index } of markdown.matchAll(/\s/g)) answer.grow(grow(markdown.slice(0, index + 1)))
  answer.settle()
  // The given text may hold message blocks of its own, so the last button is the one that belongs
  // to the message above.
  const button = [...document.querySelectorAll<HTMLElement>('[data-pre-action=send-hold]')].at(-1)!
  const hold = async (ms: number) => {
    startHoldAction(button)
    await vi.advanceTimersByTimeAsync(ms)
    cancelHoldAction()
    // Time after the release lets a reply arrive and be written on the button before a test looks
    // at it.
    await vi.advanceTimersByTimeAsync(50)
  }
  const label = () => button.querySelector('.btn-label')!.textContent
  return { ...net, button, hold, label, toasts, startHoldToSend }
}

// 1300 ms stays below the 1400 that a hold needs, and 1500 leaves room for the frame that comes
// after it. The third hold returns at once, because data-sent stays on the button after a success.
it('sends when the button was held long enough, and only once', async () => {
  const { hold, label, sent } = held('Murat için:')
  await hold(1300)
  expect(sent('POST /api/whatsapp/send')).toHaveLength(0)
  expect(label()).toBe('Basılı Tut & Gönder')
  const heard = vi.fn()
  window.addEventListener('tovin:crm-interaction-sent', (event) => heard((event as CustomEvent).detail), { once: true })
  await hold(1500)
  await hold(1500)
  expect(sent('POST /api/whatsapp/send').map(({ body }) => body)).toEqual([{ recipient: '905000000002', message }])
  expect(label()).toBe('✓ WhatsApp (Murat)')
  // The default reply carries no crm_synced_contacts, which must reach listeners as an empty list.
  expect(heard).toHaveBeenCalledWith(
    expect.objectContaining({ channel: 'whatsapp', digits: '905000000002', crmSyncedContacts: [] }),
  )
})

it('is held with a key as with a finger', async () => {
  const { button, sent, startHoldToSend } = held('Murat için:')
  startHoldToSend()
  const press = async (type: string, ms: number) => {
    // The listeners stand on the document, so the event has to bubble up from the button.
    button.dispatchEvent(new KeyboardEvent(type, { key: 'Enter', bubbles: true }))
    await vi.advanceTimersByTimeAsync(ms)
  }
  await press('keydown', 1300)
  // The 500 ms after the release would carry the count past 1400 if keyup had not stopped it.
  await press('keyup', 500)
  expect(sent('POST /api/whatsapp/send')).toHaveLength(0)
  await press('keydown', 1500)
  expect(sent('POST /api/whatsapp/send')).toHaveLength(1)
})

// "ab" is shorter than the three letters a group name needs, so the first hold is cancelled and
// the button rests, ready to be held again. The second answer goes out through Viber although the
// block is marked whatsapp, because a typed group sets isViber.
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
  // The failed state must come without data-sent, since that mark would make startHoldAction
  // ignore the next press.
  expect(button.dataset).toMatchObject({ state: 'failed' })
  expect(button.dataset.sent).toBeUndefined()
})

// This label belongs to the branch without a reply body, where the outcome is open, unlike the
// refusal in the test before.
it('says that a message may have gone when only a gateway has answered: held again, it would go twice', async () => {
  const { hold, label, toasts } = held('Murat:', { status: 502, text: '<h1>Bad Gateway' })
  await hold(1500)
  expect(label()).toBe('Bağlantı Hatası')
  expect(toasts).toHaveBeenCalledWith(expect.stringContaining('yine de gitmiş olabilir'), 'Yanıt Alınamadı', '⚠️')
})

/**
 * A message block that names Eleni and holds a number. Numbers are searched before contact names,
 * so reading it would give the wrong recipient.
 */
const messageTo = (name: string) => `${name} için:\n\n\`\`\`whatsapp\nSelam ${name}, Eleni +30 690 000 0007\n\`\`\``

// In the first row the two pieces before the block are the earlier message, emptied of its words,
// and "Murat için:". In the second the nearest two pieces name nobody, so the search falls back to
// all that the answer says before the block.
it.each([
  ['right above the block', `${messageTo('Eleni')}\n\nMurat için:`, 'Murat'],
  ['further up', 'Murat için hazırladım.\n\nÖnce kısa hali.\n\nSonra uzun hali.', 'Murat'],
])('writes to the one who is named %s, and to nobody in a message', async (_, text, name) => {
  const { hold, label } = held(text)
  await hold(1500)
  expect(label()).toBe(`✓ WhatsApp (${name})`)
})

it('asks to whom a message goes that names somebody only in its own words', async () => {
  const { hold, sent } = held('Müşteriye şunu yazabilirsin:')
  // The mock returns undefined, which counts as an empty answer and so cancels the sending.
  window.prompt = vi.fn()
  await hold(1500)
  expect(window.prompt).toHaveBeenCalledWith(expect.stringContaining('Alıcı otomatik tespit edilemedi.'))
  expect(sent('POST /api/whatsapp/send')).toEqual([])
})

// The address book stays unanswered until the test calls answer. The first hold lasts 2000 ms and
// still sends nothing, as the count starts after the load, and its release keeps the late book
// from starting one. That book lists the number in the text as the owner's own, so the name Murat
// decides; otherwise the number would be taken first.
it('waits for the address book before it counts, and writes to the one that it has shown since', async () => {
  let answer = (_book: unknown) => {}
  const { hold, label, sent } = held(
    'Murat (+30 690 000 0005):',
    undefined,
    () => new Promise((give) => (answer = give)),
  )
  await hold(2000)
  expect(sent('POST /api/whatsapp/send')).toEqual([])
  answer({ ...stored, own_phones: ['306900000005'] })
  await vi.advanceTimersByTimeAsync(0)
  await hold(1500)
  expect(label()).toBe('✓ WhatsApp (Murat)')
  expect(sent('POST /api/whatsapp/send')[0]!.body.recipient).toBe('905000000002')
})

// Without a book findRecipient names nobody, whatever the texts say, so the number here leads to a
// question and not to a message.
it("asks when there is no address book: the only number in the text may be the owner's own", async () => {
  const { hold, sent } = held('Bana (+30 690 000 0000) sorabilirler:', undefined, { status: 503 })
  window.prompt = vi.fn()
  await hold(1500)
  expect(window.prompt).toHaveBeenCalledOnce()
  expect(sent('POST /api/whatsapp/send')).toEqual([])
})

it('does not send a block that is still being written', async () => {
  const { hold, sent } = held('Murat için:')
  // The class is set once the answer is complete, so the block is the end of a streaming answer
  // and startHoldAction returns before it counts.
  document.querySelector('.prose-dark')!.classList.add('prose-streaming')
  await hold(1500)
  expect(sent('POST /api/whatsapp/send')).toEqual([])
})
