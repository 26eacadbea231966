import { afterEach, expect, it, vi } from 'vitest'
import { edge } from '@/config/connections'
import { createWorkspace } from '@/main/createWorkspace'
import type { Workspace } from '@/workspace'
import { held } from '../../../tests/support/conversationPage'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { createCloudflare } from './cloudflare/createCloudflare'
import { createDnhost } from './dnhost/createDnhost'
import { createGithub } from './github/createGithub'
import { createMeta } from './meta/createMeta'
import { createNetgsm } from './netgsm/createNetgsm'
import { pictureAddress } from './netgsm/pictureAddress'
import { createSpaceship } from './spaceship/createSpaceship'
import { createTelegram } from './telegram/createTelegram'
import { createViber } from './viber/createViber'
import { createZevadev } from './zevadev/createZevadev'
import { createMailboxLink } from './zoho/createMailboxLink'
import { createZoho } from './zoho/createZoho'

function start(routes: Record<string, unknown> = {}) {
  const net = fakeNetwork({ 'GET *': {}, ...routes })
  const workspace = createWorkspace(net.network)
  return { ...net, workspace, told: workspace.toast.updateGuideToast }
}

afterEach(() => void Object.assign(edge, { originAddress: '', nameservers: [] }))

it.each<[string, string, (workspace: Workspace) => unknown, object]>([
  [
    'a token twice, under a name of its own',
    'POST /api/domains/dnhost/connect',
    ({ insideOf }) => {
      const dnhost = insideOf(createDnhost)
      dnhost.dnhostApiTokenInput.value = ' t '
      return dnhost.connectDnhostAccount()
    },
    { auth_mode: 'api', api_token: 't', session_token: 't', username: 'dnhost-api-user' },
  ],
  [
    'a user without a password',
    'POST /api/domains/dnhost/connect',
    ({ insideOf }) => {
      const dnhost = insideOf(createDnhost)
      dnhost.dnhostAuthMode.value = 'credentials'
      dnhost.dnhostUserInput.value = 'u'
      return dnhost.connectDnhostAccount()
    },
    { auth_mode: 'credentials', username: 'u', password: '' },
  ],
  [
    'a domain as it is written everywhere',
    'POST /api/domains/dnhost/register',
    ({ insideOf }) => {
      const dnhost = insideOf(createDnhost)
      dnhost.newDnhostDomainInput.value = ' YENİ.gr '
      return dnhost.registerDnhostDomain()
    },
    { domain: 'yeni.gr', project_id: 'dulmo', period_years: 2, auto_delegate_cloudflare: true },
  ],
  [
    'the nameservers that were typed, without the blank one',
    'POST /api/domains/spaceship/delegate-cloudflare',
    ({ insideOf }) => insideOf(createSpaceship).delegateDomainToCloudflare('a.io', [' ns1.x ', ' ']),
    {
      domain: 'a.io',
      provider: 'custom',
      execution_mode: 'auto',
      auto_create_cloudflare_zone: true,
      nameservers: ['ns1.x'],
    },
  ],
  [
    'no nameservers, so that the server chooses',
    'POST /api/domains/spaceship/delegate-cloudflare',
    ({ insideOf }) => insideOf(createSpaceship).delegateDomainToCloudflare('a.io'),
    { domain: 'a.io', provider: 'custom', execution_mode: 'auto', auto_create_cloudflare_zone: true },
  ],
  [
    'the address of the company’s server, once it is set',
    'POST /api/domains/cloudflare/zones/z%2F1/apply-standard-dns',
    ({ insideOf }) => {
      edge.originAddress = '203.0.113.10'
      return insideOf(createCloudflare).applyStandardDnsToZone('z/1')
    },
    { origin_ip: '203.0.113.10', include_email_security: true, enable_strict_ssl: true },
  ],
  [
    'no account where none is named',
    'POST /api/instagram/connect',
    ({ insideOf }) => insideOf(createMeta).connectInstagramAccount(),
    { access_token: '', instagram_account_id: null },
  ],
  [
    'an alias at the domain under which it was typed',
    'POST /api/email/zoho/aliases/add',
    ({ insideOf }) => {
      const zoho = insideOf(createZoho)
      zoho.newDomainAliasInputs.value['bir.eu'] = ' Satis '
      return zoho.addZohoAliasForDomain('bir.eu')
    },
    { alias: 'satis@bir.eu' },
  ],
  [
    'a page and the instruction that stands in the field',
    'POST /api/comms/netgsm/browser-pilot',
    ({ insideOf }) => insideOf(createNetgsm).runNetgsmBrowserPilot('https://x.example/0850'),
    {
      target_url: 'https://x.example/0850',
      prompt_command: 'Sabit Telefon (0850, 0212, 0312 vb. Numara / VoIP) adımlarını aç',
      click_text: '',
    },
  ],
  [
    'a line with its project in both spellings',
    'POST /api/comms/netgsm/provision-project',
    ({ insideOf }) => {
      const netgsm = insideOf(createNetgsm)
      netgsm.netgsmCloneProjectIdInput.value = ' Pendro '
      netgsm.netgsmCloneDomainInput.value = 'Pendro.example'
      netgsm.netgsmClonePhoneInput.value = '0850'
      return netgsm.provisionNetgsmProjectLine()
    },
    { project_id: 'pendro', project_name: 'PENDRO', domain: 'pendro.example', phone_number: '0850' },
  ],
])('sends %s', async (_, call, run, body) => {
  const { workspace, sent } = start({ [call]: { ok: true } })
  await run(workspace)
  expect(sent(call).map((request) => request.body)).toEqual([body])
})

it.each<[string, (workspace: Workspace) => unknown, string]>([
  ['a domain to nowhere', ({ insideOf }) => insideOf(createDnhost).delegateDnhostDomainToCloudflare('a.gr'), ''],
  ['a zone to no server', ({ insideOf }) => insideOf(createCloudflare).applyStandardDnsToZone('z'), ''],
  [
    'for a line without a number',
    ({ insideOf }) => insideOf(createNetgsm).provisionNetgsmProjectLine(),
    '⚠️ Lütfen yeni hattın numarasını girin.',
  ],
  [
    'a test message to nobody',
    ({ insideOf }) => insideOf(createZoho).sendZohoTestEmail(),
    '⚠️ Lütfen bir test alıcı e-postası girin.',
  ],
])('does not ask %s', async (_, run, text) => {
  const { workspace, requests, told } = start()
  await run(workspace)
  expect([requests, told.value]).toEqual([[], text])
})

it('leads domains where the account says, else where the settings do', async () => {
  const call = 'PUT /api/domains/dnhost/nameservers'
  const status = { default_nameservers: ['a.ns', 'b.ns'] }
  const { workspace, sent } = start({ [call]: { ok: true }, 'GET /api/domains/cloudflare/status': status })
  edge.nameservers = ['x.ns', 'y.ns']
  const { delegateDnhostDomainToCloudflare } = workspace.insideOf(createDnhost)
  await delegateDnhostDomainToCloudflare('a.gr')
  await workspace.insideOf(createCloudflare).fetchCloudflareConnStatus()
  await delegateDnhostDomainToCloudflare('a.gr')
  expect(sent(call).map(({ body }) => body.nameservers)).toEqual([
    ['x.ns', 'y.ns'],
    ['a.ns', 'b.ns'],
  ])
})

it('suggests the nameservers of a zone that has two, and closes the editor at the second press', async () => {
  const zones = [
    { id: '1', name: 'a.io', name_servers: ['1.ns', '2.ns'] },
    { id: '2', name: 'b.io', name_servers: ['3.ns'] },
  ]
  const { workspace } = start({
    'GET /api/domains/cloudflare/status': { zones, default_nameservers: ['a.ns', 'b.ns'] },
  })
  await workspace.insideOf(createCloudflare).fetchCloudflareConnStatus()
  const spaceship = workspace.insideOf(createSpaceship)
  const fields = () => [spaceship.spCustomNs1Input.value, spaceship.spCustomNs2Input.value]
  spaceship.openCustomNsEditor({ domain: 'A.io' })
  expect(fields()).toEqual(['1.ns', '2.ns'])
  spaceship.openCustomNsEditor({ domain: 'b.io' })
  expect(fields()).toEqual(['a.ns', 'b.ns'])
  spaceship.openCustomNsEditor({ domain: 'b.io' })
  expect(spaceship.spEditingNsDomain.value).toBe('')
})

it('keeps what a refused delegation tells of the domain, also when a check is refused', async () => {
  const refusal = { status: 409, body: { ok: false, domain: 'a.io', live_nameservers: [], message: 'Olmaz' } }
  const { workspace, told } = start({
    'POST /api/domains/spaceship/delegate-cloudflare': refusal,
    'GET /api/domains/spaceship/verify-dns/*': { ok: false, live_nameservers: ['x'] },
  })
  const spaceship = workspace.insideOf(createSpaceship)
  await spaceship.delegateDomainToCloudflare('a.io')
  await spaceship.verifyDomainLiveDns('a.io')
  expect(spaceship.spLastDnsResult.value).toMatchObject({ domain: 'a.io', live_nameservers: [] })
  expect([spaceship.spConnError.value, told.value]).toEqual(['Olmaz', expect.stringContaining('DNS kontrol hatası')])
})

it('tells when a disconnect is refused', async () => {
  const call = 'POST /api/domains/cloudflare/disconnect'
  const { workspace, told } = start({ [call]: { status: 500, body: { detail: 'Hayır' } } })
  await workspace.insideOf(createCloudflare).disconnectCloudflareAccount()
  expect(told.value).toBe('⚠️ Hata: Hayır')
})

it('keeps an alias that was refused, and offers no domain again that is the company’s already', async () => {
  const { workspace } = start({
    'POST /api/email/zoho/aliases/add': { status: 409 },
    'GET /api/domains/dnhost/status': { domains: [{ domain: 'inci.gr' }] },
  })
  const zoho = workspace.insideOf(createZoho)
  zoho.newDomainAliasInputs.value['bir.eu'] = 'satis'
  await zoho.addZohoAliasForDomain('bir.eu')
  expect(zoho.newDomainAliasInputs.value['bir.eu']).toBe('satis')

  const { newDnhostDomainInput, registerDnhostDomain } = workspace.insideOf(createDnhost)
  newDnhostDomainInput.value = 'İNCİ.gr'
  // No answer comes, but it was bought.
  await registerDnhostDomain()
  await vi.waitFor(() => expect(newDnhostDomainInput.value).toBe(''))
})

it.each([
  [true, '✅ inci.gr alan adı DNHOST üzerinden tescillendi ve Cloudflare DNS bağlandı!'],
  [false, '✅ inci.gr alan adı DNHOST üzerinden tescillendi!'],
])('says that a bought domain is connected only if it is: %s', async (cloudflare_proxied, text) => {
  const { workspace, told } = start({
    'POST /api/domains/dnhost/register': { ok: true },
    'GET /api/domains/dnhost/status': { domains: [{ domain: 'inci.gr', cloudflare_proxied }] },
  })
  const { newDnhostDomainInput, registerDnhostDomain } = workspace.insideOf(createDnhost)
  newDnhostDomainInput.value = 'inci.gr'
  await registerDnhostDomain()
  expect(told.value).toBe(text)
})

it('writes the mail records of the centre where the account is', async () => {
  const call = 'POST /api/email/zoho/apply-cloudflare-dns'
  const account = { imap_server: 'imap.zoho.com', smtp_server: 'smtp.zoho.com' }
  const { workspace, sent } = start({
    [call]: { ok: true },
    'GET /api/email/zoho/status': { connected: true, account },
  })
  const { fetchZohoMailStatus, applyZohoDnsToCloudflare } = workspace.insideOf(createZoho)
  await fetchZohoMailStatus()
  await applyZohoDnsToCloudflare('bir.com')
  expect(sent(call)[0]!.body.datacenter).toBe('com')
})

it('takes a message for unsent when the messenger says so in a good answer', async () => {
  const { workspace, routes } = start({ 'POST /api/viber/send': { success: false, error: 'Eşleşme yok', detail: 'x' } })
  const viber = workspace.insideOf(createViber)
  viber.viberMessageInput.value = 'Merhaba'
  expect(await viber.sendViberDirectMessage('+30 690 000 0000')).toBe(false)
  expect([viber.viberError.value, viber.viberMessageInput.value]).toEqual(['Eşleşme yok', 'Merhaba'])
  routes['POST /api/viber/send'] = { status: 'sent' }
  expect(await viber.sendViberDirectMessage('+30 690 000 0000')).toBe(true)
  expect([viber.viberError.value, viber.viberMessageInput.value]).toEqual(['', ''])
})

it('asks for the sign-in code, and takes it for right, also where only the answers got lost', async () => {
  const gateway = { status: 502, text: '<h1>Bad Gateway' }
  const { routes, workspace } = start({
    'POST /api/comms/telegram/send-code': gateway,
    'POST /api/comms/telegram/verify-code': gateway,
  })
  const telegram = workspace.insideOf(createTelegram)
  await telegram.sendTelegramLoginCode()
  expect(telegram.telegramCodeSent.value).toBe(true)
  telegram.telegramOtpInput.value = '12345'
  routes['GET /api/comms/telegram/status'] = { status: { listener_running: true } }
  await telegram.verifyTelegramLoginCode()
  await vi.waitFor(() => expect(telegram.telegramCodeSent.value).toBe(false))
  expect(telegram.telegramError.value).toBe('')
})

it('waits for the code of another account, also on the next page, while the one before is still heard', async () => {
  const tab = new Map<string, string>()
  const getItem = (key: string) => tab.get(key) ?? null
  vi.stubGlobal('sessionStorage', { getItem, setItem: (key: string, text: string) => tab.set(key, text) })
  async function page() {
    const routes = { 'POST *': { ok: true }, 'GET /api/comms/telegram/status': { status: { listener_running: true } } }
    const telegram = start(routes).workspace.insideOf(createTelegram)
    await telegram.fetchTelegramStatus()
    return telegram
  }
  await (await page()).sendTelegramLoginCode()
  const { telegramCodeSent, telegramSuccessMsg } = await page()
  expect([telegramCodeSent.value, telegramSuccessMsg.value]).toEqual([true, ''])
  vi.unstubAllGlobals()
})

it('checks the payment by itself once the ERP is linked, and takes any answer for its result', async () => {
  const call = 'POST /api/erp/zevadev/check-payment'
  const refusal = { status: 502, body: { reconciled: false, details: { invoices: [] } } }
  const { workspace, sent } = start({
    'GET /api/erp/zevadev/status': { account: { connected: true } },
    [call]: refusal,
  })
  const zevadev = workspace.insideOf(createZevadev)
  await zevadev.fetchZevadevStatus()
  await vi.waitFor(() => expect(zevadev.zevadevPaymentCheckResult.value).toEqual(refusal.body))
  await zevadev.fetchZevadevStatus()
  expect(sent(call)).toHaveLength(1)
})

it('lets no late reading undo what an order has brought', async () => {
  const slow = [held({ connected: false }), held({ repos: [] })]
  const { workspace } = start({
    'GET /api/connections/github/status': slow[0]!.answer,
    'GET /api/connections/github/repos': slow[1]!.answer,
    'POST /api/connections/github/connect': { account: { login: 'orvel' } },
    'POST /api/connections/github/clone': {},
  })
  const github = workspace.insideOf(createGithub)
  const { githubAccount, githubRepos } = workspace.connections
  const repo = { id: 1, name: 'Rota', full_name: 'a/Rota' }
  githubRepos.value = [repo]
  const late = [github.fetchGithubStatus(), github.fetchGithubRepos()]
  github.githubTokenInput.value = 'ghp_1'
  await github.connectGitHub()
  await github.cloneGithubRepo(repo)
  for (const { release } of slow) release()
  await Promise.all(late)
  expect([githubAccount.value?.login, githubRepos.value[0]?.is_cloned]).toEqual(['orvel', true])
})

it('shows the number that is linked, but not over one that is being typed', async () => {
  const { workspace } = start({ 'GET /api/comms/netgsm/status': { account: { subscriber_no: '0850 1' } } })
  const { fetchNetgsmStatus, netgsmSubscriberInput } = workspace.insideOf(createNetgsm)
  await fetchNetgsmStatus()
  expect(netgsmSubscriberInput.value).toBe('0850 1')
  netgsmSubscriberInput.value = '0850 2'
  await fetchNetgsmStatus()
  expect(netgsmSubscriberInput.value).toBe('0850 2')
})

it('opens the project of a copy that the list did not know yet', async () => {
  const { workspace, routes, told } = start({ 'GET /api/projects': { projects: [] } })
  const selectProject = vi.spyOn(workspace.projects, 'selectProject').mockResolvedValue()
  const switchMainScreen = vi.spyOn(workspace.screens, 'switchMainScreen').mockReturnValue()
  const { openClonedProject } = workspace.insideOf(createGithub)
  const repo = { id: 1, name: 'Rota', full_name: 'a/Rota' }
  await openClonedProject(repo)
  expect(told.value).toBe('⚠️ Rota proje listesinde bulunamadı, lütfen sayfayı yenileyin.')
  routes['GET /api/projects'] = { projects: [{ id: 'p', name: 'Planlayıcı', path: '/root/projects/Rota' }] }
  await openClonedProject(repo)
  expect(selectProject.mock.lastCall![0]).toMatchObject({ id: 'p' })
  expect(switchMainScreen.mock.calls).toEqual([['chat']])
})

it('links a mailbox with nothing that was typed for another', async () => {
  const call = 'POST /api/email/zoho/mailboxes/connect'
  const { workspace, sent } = start({ [call]: { ok: true }, 'GET /api/email/zoho/status': {} })
  const link = workspace.insideOf(createMailboxLink)
  link.openZohoMailboxConnect('a@bir.eu')
  link.zohoSecGrantCode.value = 'gizli'
  link.openZohoMailboxConnect('b@bir.eu')
  await link.connectZohoSecondaryMailbox()
  expect(sent(call)[0]!.body).toMatchObject({ email: 'b@bir.eu', grant_code: '' })
  expect(link.zohoActiveConnectMailbox.value).toBe('')
})

it.each([
  [undefined, '/uploads/browser_pilot/latest_pilot_view.png?v=7'],
  ['/static/uploads/a.png', '/uploads/a.png?v=7'],
  ['https://x.example/a.png?b=1', 'https://x.example/a.png?b=1&v=7'],
  ['javascript:alert(1)', undefined],
])('finds the picture of the driven browser at %s', (named, address) => expect(pictureAddress(named, 7)).toBe(address))

it.each([
  ['owner/name', 'https://github.com/owner/name'],
  ['https://example.org/repo', 'https://example.org/repo'],
  [undefined, 'https://github.com/'],
])('finds the source code of a project with the repository %s', (github_repo, address) => {
  const { connections } = createWorkspace(fakeNetwork().network)
  expect(connections.getProjectGithubUrl({ id: 'p', github_repo })).toBe(address)
})
