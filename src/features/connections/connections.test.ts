import { expect, it } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'

it('keeps what is known of a service when it cannot be read', async () => {
  const { network, routes } = fakeNetwork({
    'GET /api/accounts/google': { accounts: [{ id: 'a' }, { id: 'b', is_active: true }] },
  })
  const { connections } = createWorkspace(network)
  await connections.fetchGoogleAccounts()
  delete routes['GET /api/accounts/google']
  await connections.fetchGoogleAccounts()
  expect(connections.activeGoogleAccount.value).toMatchObject({ id: 'b' })
})

it('closes the quota question only when the task goes on', async () => {
  const { network, routes, sent } = fakeNetwork({
    'POST /api/accounts/google/confirm-quota-switch': { status: 409, body: { detail: 'Hesap kilitli' } },
  })
  const { connections, toast } = createWorkspace(network)
  connections.quotaSwitchData.value = {
    type: 'quota_switch_required',
    conversation_id: 'c1',
    task_db_id: 't1',
    target_account: { id: 'b' },
  }
  connections.showQuotaSwitchModal.value = true
  await connections.confirmQuotaSwitchAction()
  expect([connections.showQuotaSwitchModal.value, toast.updateGuideToast.value]).toEqual([
    true,
    '⚠️ Hata: Hesap kilitli',
  ])

  routes['POST /api/accounts/google/confirm-quota-switch'] = {}
  await connections.confirmQuotaSwitchAction()
  expect(connections.showQuotaSwitchModal.value).toBe(false)
  expect(sent('POST /api/accounts/google/confirm-quota-switch')[1]!.body).toEqual({
    account_id: 'b',
    conversation_id: 'c1',
    task_db_id: 't1',
  })
})

it.each([
  ['owner/name', 'https://github.com/owner/name'],
  ['https://example.org/repo', 'https://example.org/repo'],
  [undefined, 'https://github.com/'],
])('finds the source code of a project with the repository %s', (github_repo, address) => {
  const { connections } = createWorkspace(fakeNetwork().network)
  expect(connections.getProjectGithubUrl({ id: 'p', github_repo })).toBe(address)
})
