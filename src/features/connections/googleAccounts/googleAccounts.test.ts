import { expect, it } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import type { ProviderAccount } from '@/wire/connections/providerAccounts'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { createGoogleAccounts, readAuthCode } from './createGoogleAccounts'
import { getAccountLockLongText, getAccountLockRemainingText } from './lockText'
import { quotaWindowsOf } from './quotaWindows'

const root = '/api/accounts/google'

function start(routes: Record<string, unknown> = {}) {
  const net = fakeNetwork({ [`GET ${root}`]: { accounts: [{ id: 'a' }, { id: 'b', is_active: true }] }, ...routes })
  const workspace = createWorkspace(net.network)
  return { ...net, ...workspace, accounts: workspace.insideOf(createGoogleAccounts) }
}

const cooling = (seconds: number): ProviderAccount => ({
  id: 'a',
  is_cooling: true,
  cooldown_remaining_seconds: seconds,
})
it.each<[ProviderAccount | null, string, string]>([
  [cooling(86_400 + 3600 + 60), '1g 1s', '1 gün 1 saat'],
  [cooling(86_400 + 600), '1 gün', '1 gün'],
  [cooling(3600), '1 sa', '1 saat'],
  [cooling(5400), '1s 30dk', '1 saat 30 dk'],
  [cooling(30), '1 dk', '1 dk'],
  [{ ...cooling(0), live_reset_seconds: 60, quota: { live_reset_seconds: 120 } }, '2 dk', '2 dk'],
  [{ ...cooling(0), live_reset_seconds: 60 }, '1 dk', '1 dk'],
  [{ id: 'a', quota: { is_weekly_exhausted: true, weekly_remaining_seconds: 600 } }, '10 dk', '10 dk'],
  [{ id: 'a', cooldown_remaining_seconds: 600, quota: { weekly_remaining_seconds: 600 } }, '', ''],
  [cooling(-5), '', ''],
  [null, '', ''],
])('says how long an account is locked: %o', (account, short, long) => {
  expect([getAccountLockRemainingText(account), getAccountLockLongText(account)]).toEqual([short, long])
})

it('shows what the server says is free, also when that is nothing, else what is not used', () => {
  const quota = { available_capacity_percent: 0, estimated_quota_percent: 40, daily_quota_percent: 130 }
  const [five, day, week] = quotaWindowsOf({ id: 'a', quota })
  expect([five!.capacity, day!.capacity, week!.capacity, day!.bar, day!.elapsed]).toEqual([0, 0, 100, 100, 1])
})

it('keeps the accounts that it knows when they cannot be read', async () => {
  const { accounts, routes } = start()
  await accounts.fetchGoogleAccounts()
  delete routes[`GET ${root}`]
  await accounts.fetchGoogleAccounts()
  expect(accounts.activeGoogleAccount.value?.id).toBe('b')
})

it('asks what becomes of a running task before it changes the account, and sends one change at a time', async () => {
  const task = { has_active_task: true }
  const { accounts, connections, routes, sent, toast } = start({
    'GET /api/accounts/active-task': task,
    [`POST ${root}/switch`]: { message: 'Geçildi' },
  })
  const bodies = () => sent(`POST ${root}/switch`).map(({ body }) => body)
  await accounts.requestSwitchAccount('a')
  expect([connections.showSwitchDirectiveModal.value, bodies()]).toEqual([true, []])
  accounts.switchDirectiveChoice.value = 'stop'
  await accounts.confirmSwitchAccount()
  expect([connections.showSwitchDirectiveModal.value, bodies()]).toEqual([
    false,
    [{ account_id: 'a', directive: 'stop' }],
  ])
  expect(toast.updateGuideToast.value).toBe('⚡ Geçildi')

  // Nobody knows whether a task runs: that holds up nothing.
  delete routes['GET /api/accounts/active-task']
  routes[`POST ${root}/switch`] = { status: 500, text: 'Kota servisi kapalı' }
  await Promise.all([accounts.requestSwitchAccount('a'), accounts.requestSwitchAccount('a')])
  expect(bodies().slice(1)).toEqual([{ account_id: 'a', directive: 'graceful' }])
  expect(toast.updateGuideToast.value).toBe('⚠️ Hata: Kota servisi kapalı')
})

it('closes the quota question only when the task goes on', async () => {
  const going = `POST ${root}/confirm-quota-switch`
  const { accounts, connections, routes, sent, toast } = start({
    [going]: { status: 409, body: { detail: 'Hesap kilitli' } },
  })
  const request = { type: 'quota_switch_required', conversation_id: 'c1', task_db_id: 't1' } as const
  connections.quotaSwitchData.value = request
  connections.showQuotaSwitchModal.value = true
  await accounts.confirmQuotaSwitchAction()
  expect(sent(going)).toEqual([])

  connections.quotaSwitchData.value = { ...request, target_account: { id: 'b' } }
  await accounts.confirmQuotaSwitchAction()
  expect([connections.showQuotaSwitchModal.value, toast.updateGuideToast.value]).toEqual([
    true,
    '⚠️ Hata: Hesap kilitli',
  ])
  routes[going] = {}
  await accounts.confirmQuotaSwitchAction()
  expect(connections.showQuotaSwitchModal.value).toBe(false)
  expect(sent(going)[1]!.body).toEqual({ account_id: 'b', conversation_id: 'c1', task_db_id: 't1' })

  // Or when it was answered elsewhere, and no event has told of it.
  const accountsOf = (active: string) => ({
    accounts: ['Orvel', 'Yedek'].map((name) => ({ id: name, name, is_active: name === active })),
  })
  connections.quotaSwitchData.value = { ...request, current_account: { name: 'Orvel' } }
  connections.showQuotaSwitchModal.value = true
  for (const active of ['Orvel', 'Yedek']) {
    routes[`GET ${root}`] = accountsOf(active)
    await accounts.fetchGoogleAccounts()
    expect(connections.showQuotaSwitchModal.value).toBe(active === 'Orvel')
  }
})

it.each([
  ['4/0Abc', { code: '4/0Abc' }],
  ['{"email": "a@b"}', { token_json: { email: 'a@b' } }],
  ['{yarım}', { code: '{yarım}' }],
])('takes %s as what it is', (text, sent) => expect(readAuthCode(text)).toEqual(sent))
