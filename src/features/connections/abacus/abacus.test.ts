import { expect, it } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import type { AbacusReply, DeepSeekCliStatus } from '@/wire/connections/agentLogins'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { createDeepSeek } from '../deepseek/createDeepSeek'
import { normaliseAbacus } from './abacusStatus'
import { createAbacus } from './createAbacus'

it.each<[string, AbacusReply, object]>([
  ['a zero in config', { credits_used: 5, config: { credits_used: 0 } }, { credits_used: 0 }],
  [
    'a fact beside config',
    { auth_name: 'Orvel' },
    { auth_name: 'Orvel', logged_in: false, quota_status: 'Bağlı Değil' },
  ],
  ['a session that only config knows', { config: { is_connected: true } }, { logged_in: true, is_configured: true }],
  ['what is said twice', { logged_in: false, config: { is_connected: true } }, { logged_in: false }],
])('reads %s', (_, reply, status) => expect(normaliseAbacus(reply)).toMatchObject(status))

it('signs in with a code that is approved elsewhere', async () => {
  const root = '/api/accounts/abacus'
  const net = fakeNetwork({
    [`GET ${root}`]: {},
    [`POST ${root}/login/start`]: { login_url: 'https://a.example/x', auth_info: { user_code: 'K1', email: 'a@b' } },
    [`POST ${root}/login/poll`]: {},
  })
  const workspace = createWorkspace(net.network)
  const abacus = workspace.insideOf(createAbacus)
  const { showAbacusLoginModal } = workspace.connections
  abacus.openAbacusLoginModal()
  await expect.poll(() => abacus.isPollingAbacus.value).toBe(true)
  expect([abacus.abacusLoginUrl.value, abacus.abacusEmailInput.value]).toEqual(['https://a.example/x', 'a@b'])

  await abacus.pollAbacusLogin()
  await abacus.checkAbacusStatusAgain()
  expect([showAbacusLoginModal.value, workspace.toast.updateGuideToast.value]).toEqual([
    true,
    expect.stringContaining('Henüz giriş onayı tamamlanmadı'),
  ])
  net.routes[`POST ${root}/login/poll`] = { status: 200, body: { status: 'ok' } }
  await abacus.pollAbacusLogin()
  expect([showAbacusLoginModal.value, abacus.isPollingAbacus.value]).toEqual([false, false])
  expect(net.sent(`POST ${root}/login/poll`).at(-1)!.body).toEqual({ user_code: 'K1' })
})

it('keeps a key only when the server has it, and believes the first word about it', async () => {
  const net = fakeNetwork({ 'POST /api/accounts/deepseek/key': { status: 401, body: { detail: 'Geçersiz' } } })
  const workspace = createWorkspace(net.network)
  const deepSeek = workspace.insideOf(createDeepSeek)
  const known = async (config: DeepSeekCliStatus) => {
    net.routes['GET /api/accounts/deepseek'] = { config }
    await deepSeek.fetchDeepSeekStatus()
    return deepSeek.deepseekStatus.value.configured
  }
  expect(await known({ configured: false, has_api_key: true })).toBe(false)
  expect(await known({ has_api_key: true })).toBe(true)

  deepSeek.openDeepSeekKeyModal()
  deepSeek.deepseekKeyInput.value = '  '
  await deepSeek.saveDeepSeekKey()
  expect(deepSeek.deepseekKeyError.value).toBe('Lütfen geçerli bir DeepSeek API anahtarı (sk-...) girin.')
  deepSeek.deepseekKeyInput.value = ' sk-1 '
  await deepSeek.saveDeepSeekKey()
  expect([deepSeek.deepseekKeyError.value, workspace.connections.showDeepSeekKeyModal.value]).toEqual([
    'Geçersiz',
    true,
  ])
  expect(net.sent('POST /api/accounts/deepseek/key').map(({ body }) => body)).toEqual([{ api_key: 'sk-1' }])
})
