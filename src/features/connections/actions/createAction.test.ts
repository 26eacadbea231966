import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { createWorkspace } from '@/main/createWorkspace'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { byStatus, createAction, type OrderReply, saysOk, saysSuccess, type ServiceAction } from './createAction'

const address = '/api/x'
const failed = { otherwise: 'Olmadı.', before: 'Hata: ' }

function start(answer: unknown, action: Partial<ServiceAction<string, OrderReply>> = {}) {
  const { network, sent } = fakeNetwork(answer === undefined ? {} : { 'POST /api/x': answer })
  const workspace = createWorkspace(network)
  const { run, isBusy } = createAction<string>(workspace, { address, done: 'Oldu.', failed, ...action })
  return { run, isBusy, told: workspace.toast.updateGuideToast, sent: () => sent('POST /api/x'), workspace }
}

const lost = 'Hata: Sunucudan yanıt gelmedi. İşlem yine de yapılmış olabilir: yinelemeden önce durumu kontrol edin.'
const page = '<!doctype html><h1>502 Bad Gateway</h1>'
/** An answer that is no JSON. */
const plain = (text: string, status: number) => ({ text, status })

it.each<[string, unknown, Partial<ServiceAction<string, OrderReply>>, string]>([
  ['a plain yes', {}, {}, 'Oldu.'],
  ['a missing ok where it must be said', {}, { succeeded: saysOk }, 'Hata: Olmadı.'],
  ['success where ok is not asked for', { success: true }, { succeeded: saysSuccess }, 'Oldu.'],
  ['a good status, whatever the body says', { ok: false }, { succeeded: byStatus }, 'Oldu.'],
  ['a refusal', { status: 409, body: { message: 'M', detail: 'D' } }, {}, 'Hata: D'],
  [
    'a refusal whose message counts first',
    { status: 409, body: { message: 'M', detail: 'D' } },
    { reason: ['message'] },
    'Hata: M',
  ],
  ['a plain text', plain('Hesap kilitli', 500), { takesPlainText: true }, 'Hata: Hesap kilitli'],
  ['a plain text where none is expected', plain('Hesap kilitli', 500), {}, 'Hata: Olmadı.'],
  [
    'a page of the server in between',
    plain(page, 502),
    { takesPlainText: true },
    'Hata: Sunucudan yanıt gelmedi. İşlem yine de yapılmış olabilir: yinelemeden önce durumu kontrol edin.',
  ],
  ['a page of a network that wants a sign-in', plain(page, 200), { succeeded: byStatus }, lost],
  ['a proxy’s word', plain('no healthy upstream', 200), { takesPlainText: true }, lost],
  ['silence', plain('', 200), { succeeded: byStatus }, lost],
  ['silence where it is enough', plain('', 200), { takesNothing: true }, 'Oldu.'],
  ['no answer', undefined, {}, lost],
  ['no answer to a question', undefined, { method: 'GET' }, 'Hata: Sunucuya ulaşılamadı.'],
])('tells what became of it: %s', async (_, answer, action, text) => {
  const { run, told } = start(answer, action)
  expect(await run('a')).toBe(text === 'Oldu.')
  expect(told.value).toBe(text)
})

it('runs once at a time, or once for each thing that it concerns', async () => {
  let answer: (body: object) => void = () => {}
  const slow = () => new Promise<object>((resolve) => (answer = resolve))
  const one = start(slow)
  const first = one.run('a')
  expect([one.isBusy.value, await one.run('b')]).toEqual([true, false])
  answer({})
  expect([await first, one.isBusy.value, one.sent().length]).toEqual([true, false, 1])

  const many = start(slow, { concerns: (input) => input })
  void many.run('a')
  void many.run('b')
  void many.run('b')
  await vi.waitFor(() => expect(many.sent()).toHaveLength(2))
})

it('reads again after a success, and after a failure, which may be wrong about what was done', async () => {
  const order: string[] = []
  const read = () => void order.push('read')
  const done = () => (order.push('told'), 'Oldu.')
  await start({}, { read, done }).run('a')
  await start({}, { read, done, readsFirst: true }).run('a')
  expect(order).toEqual(['told', 'read', 'read', 'told'])
  await start({ status: 409 }, { read }).run('a')
  expect(order).toHaveLength(5)

  const { run, told } = start(() => new Promise(() => {}), { read, limit: 20 })
  expect(await run('a')).toBe(false)
  expect([order.length, told.value]).toEqual([6, expect.stringContaining('yanıt gelmedi. İşlem yine de')])
})

it('keeps failures in a line of their own, and sends nothing while something is missing', async () => {
  const error = ref('eski')
  const { run, told, sent } = start({ status: 401 }, { error, lacks: (input) => !input && 'Eksik.' })
  await run('')
  expect([error.value, sent().length]).toEqual(['Eksik.', 0])
  await run('a')
  expect([error.value, told.value]).toEqual(['Hata: Olmadı.', ''])
})

it('tells of a failure on the page when the form in which it would stand has been left', async () => {
  const error = ref('')
  const closed = start({ status: 401 }, { error, isOnShow: () => false })
  await closed.run('a')
  expect([error.value, closed.told.value]).toEqual(['', 'Hata: Olmadı.'])
  const left = start({ status: 401 }, { error })
  const running = left.run('a')
  left.workspace.screens.switchMainScreen('cockpit')
  await running
  expect([error.value, left.told.value]).toEqual(['', 'Hata: Olmadı.'])
})
