/*
 * Drives the connection routes over HTTP, with one started server and one registered device shared
 * by the whole suite. What a test links or buys stays on the server, so order matters: the table
 * of links runs first, and the later tests need the GitHub, DNHOST, Spaceship and Cloudflare
 * accounts it leaves connected. Run alone, the clone test would meet a 409 instead of a list of
 * repositories.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { createDevice, type TestDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'

let server: TestServer
let device: TestDevice
// The device is made from the running server and has to be registered before the first request,
// since the routes answer approved devices.
beforeAll(async () => {
  server = await startServer()
  device = createDevice(server)
  await device.register()
})
afterAll(() => server.close())

/**
 * The status is dropped here, so a refusal shows up as missing fields in the caller. Use `send` or
 * `device.ask` where the status matters.
 */
const get = async (path: string) => (await device.ask('GET', `/api/${path}`)).body
/**
 * Gives a pair of status and content, where a refusal's `detail` text takes the place of the whole
 * body. One `toEqual` can then check both halves.
 */
const send = async (path: string, body?: object, method = 'POST') => {
  const reply = await device.ask(method, `/api/${path}`, body)
  return [reply.status, reply.body.detail ?? reply.body]
}
const refused = (status: number, word: string) => [status, expect.stringContaining(word)]

/**
 * Must get past `checkSecret`: at least 6 characters and no "hata" in it ("anahtar" has "ahta",
 * which is a near miss). With 18 characters it is masked as "…0123", so the full text is missing
 * from an honest status.
 */
const secret = 'gizli-anahtar-0123'
const noIdentity = { client_id: '', client_secret: '', grant_code: '', refresh_token: '', app_password: '' }
const links: [name: string, connect: string, body: object, status: string][] = [
  ['github', 'connections/github/connect', { token: secret }, 'connections/github/status'],
  ['meta', 'instagram/connect', { access_token: secret, instagram_account_id: null }, 'instagram/status'],
  [
    'dnhost',
    'domains/dnhost/connect',
    { auth_mode: 'api', api_token: secret, session_token: secret, username: 'u' },
    'domains/dnhost/status',
  ],
  [
    'spaceship',
    'domains/spaceship/connect',
    {
      auth_mode: 'api_v1',
      api_key: 'k',
      api_secret: secret,
      panel_username: '',
      panel_password: '',
      auto_cloudflare_zone_sync: true,
    },
    'domains/spaceship/status',
  ],
  [
    'cloudflare',
    'domains/cloudflare/connect',
    { api_token: secret, account_id: '', email: '', label: 'x' },
    'domains/cloudflare/status',
  ],
  [
    'zoho',
    'email/zoho/connect',
    {
      ...noIdentity,
      auth_mode: 'smtp_imap',
      email: 'ana@bir.example',
      app_password: secret,
      datacenter: 'eu',
      primary_domain: '',
    },
    'email/zoho/status',
  ],
  ['zevadev', 'erp/zevadev/connect', { api_key: secret }, 'erp/zevadev/status'],
  [
    'netgsm',
    'comms/netgsm/connect',
    { subscriber_no: '08500000000', sip_password: secret, api_token: '', social_alias_root: '' },
    'comms/netgsm/status',
  ],
]

// Each row is tried with a wrong secret before the right one, so the 200 also shows that a refusal
// does not block a later attempt.
it.each(links)('%s is linked, refuses a bad secret, and gives none back', async (_, connect, body, status) => {
  // Replacing in the JSON text reaches the secret under whatever field name a service uses, and in
  // several fields at once. The new word contains "hata", which `checkSecret` answers with 401.
  const bad = JSON.parse(JSON.stringify(body).replaceAll(secret, 'hatali-anahtar'))
  expect((await send(connect, bad))[0]).toBe(401)
  expect((await send(connect, body))[0]).toBe(200)
  const linked = await get(status)
  // Some services report `connected` at the top (GitHub, Meta), the registrars inside `account`.
  expect(linked.connected ?? linked.account.connected).toBe(true)
  expect(JSON.stringify(linked)).not.toContain(secret)
})

it('clones a repository once, as a project that can be opened and renewed', async () => {
  const repo = (await get('connections/github/repos')).repos.find((one: { is_cloned: boolean }) => !one.is_cloned)
  const wish = { full_name: repo.full_name, target_name: repo.name }
  expect(await send('connections/github/clone', wish)).toMatchObject([200, {}])
  // The first clone has added a project at that path, and the same path is what makes the second
  // one a 409.
  expect(await send('connections/github/clone', wish)).toEqual(refused(409, 'dolu'))
  expect((await get('projects')).projects).toContainEqual(
    expect.objectContaining({ path: `/root/projects/${repo.name}` }),
  )
  expect(await send('connections/github/pull', { repo_name: repo.name })).toMatchObject([200, {}])
})

it('sells no domain twice and takes none off the air', async () => {
  // Relies on Cloudflare being linked by the table above; otherwise the registrar's own
  // nameservers would be used and `cloudflare_proxied` would be false.
  const wish = { project_id: 'dulmo', period_years: 2, auto_delegate_cloudflare: true }
  expect(await send('domains/dnhost/register', { ...wish, domain: 'yeni.gr' })).toEqual([200, { ok: true }])
  expect(await send('domains/dnhost/register', { ...wish, domain: 'yeni.gr' })).toEqual(refused(409, 'zaten'))
  // An empty list must be refused before anything is written. The status read afterwards proves
  // it: the domain still has the nameservers it was bought with.
  const empty = { domain: 'yeni.gr', nameservers: [] }
  expect(await send('domains/dnhost/nameservers', empty, 'PUT')).toEqual(refused(422, 'nameserver'))
  const { domains } = await get('domains/dnhost/status')
  expect(domains.at(-1)).toMatchObject({ domain: 'yeni.gr', cloudflare_proxied: true })
})

it('leads a domain to a zone, which then works', async () => {
  const domain = (await get('domains/spaceship/status')).domains[0].domain
  const wish = { domain, provider: 'custom', execution_mode: 'auto', auto_create_cloudflare_zone: true }
  expect(await send('domains/spaceship/delegate-cloudflare', wish)).toMatchObject([
    200,
    { domain, delegated_to_cloudflare: true },
  ])
  const zone = { name: domain, status: 'active' }
  expect((await get('domains/cloudflare/status')).zones).toContainEqual(expect.objectContaining(zone))
  // With `nameservers` given, no zone is used and the domain is led elsewhere, so the same domain
  // must now count as not delegated.
  await send('domains/spaceship/delegate-cloudflare', { ...wish, nameservers: ['ns1.baska.example'] })
  expect(await get(`domains/spaceship/verify-dns/${domain}`)).toMatchObject({
    delegated_to_cloudflare: false,
    live_nameservers: ['ns1.baska.example'],
  })
})

it('finds a payment settled only when the sums agree', async () => {
  // The first call is made with a sum of 1 just to read the customer's invoices, from which the
  // right sum is worked out.
  const { details } = (
    await send('erp/zevadev/check-payment', { amount: 1, ref_number: 'r', customer: '999999999' })
  )[1]
  const amount = details.invoices.reduce((sum: number, one: { total_amount: number }) => sum + one.total_amount, 0)
  const check = (sum: number) =>
    send('erp/zevadev/check-payment', { amount: sum, ref_number: 'r', customer: '999999999' })
  expect(await check(amount)).toMatchObject([200, { reconciled: true }])
  expect(await check(amount + 0.01)).toMatchObject([200, { reconciled: false }])
})

it('shows what the driven browser sees to approved devices only', async () => {
  const picture = '/uploads/browser_pilot/latest_pilot_view.png'
  // Has to come before the pilot is sent off, because afterwards there is a picture to serve.
  expect((await device.ask('GET', picture)).status).toBe(404)
  // The `<b>` would break the SVG from which the picture is drawn if the address were put in
  // unescaped.
  const go = { target_url: 'https://netgsm.example/0850?a=<b>', prompt_command: '', click_text: '' }
  expect((await send('comms/netgsm/browser-pilot', go))[0]).toBe(200)
  expect((await device.ask('GET', picture)).headers.get('content-type')).toBe('image/png')
  // A plain `fetch` carries no device identity, so the same address that has just served the
  // picture must answer 401.
  expect((await fetch(server.url + picture)).status).toBe(401)
})
