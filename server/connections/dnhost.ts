/*
 * Plays a registrar whose account and domains are kept in one stored state, while zones are left
 * to the shared edge from `cloudflare.ts`. Linking fills the list, and the routes that renew, buy
 * or redirect domains first pass `requireLink`. Whether a domain runs through Cloudflare is not
 * stored but worked out from its nameservers at each status request. A change of nameservers is
 * written to the state first and then told to the edge, so both have to be kept together.
 */
import { Type } from 'typebox'
import type { RegistrarDomain, RegistrarStatus } from '../../src/wire/connections/registrars.ts'
import { type Api, Id, Optional, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { keepEdge, leadsHere } from './cloudflare.ts'
import { requireDomain, requireNameservers, syncTime } from './domains.ts'
import { storedState } from './storedState.ts'
import { checkSecret } from './secrets.ts'
import { forConnections, forEverybody } from '../users/forWhom.ts'

const Text = Type.String({ maxLength: 500 })
/**
 * The secrets are optional because each mode needs a different one. The handler picks the one that
 * counts.
 */
const Connect = Type.Object({
  auth_mode: Type.Union([Type.Literal('api'), Type.Literal('credentials')]),
  username: Text,
  api_token: Optional(Text),
  session_token: Optional(Text),
  password: Optional(Text),
})
/**
 * Only the upper bound is set here. An empty list passes the schema on purpose of reaching
 * `requireNameservers`, which refuses it with an explanation.
 */
const Nameservers = Type.Object({ domain: Text, nameservers: Type.Array(Text, { maxItems: 13 }) })
const Register = Type.Object({
  domain: Text,
  project_id: Id,
  period_years: Type.Integer({ minimum: 1, maximum: 10 }),
  auto_delegate_cloudflare: Type.Boolean(),
})

const ownNameservers = ['ns1.dnhost.example', 'ns2.dnhost.example']
const PRICE_EUR = 19

const first: RegistrarDomain[] = [
  { domain: 'pendro.gr', project_id: 'pendro', expires_at: '14.03.2028' },
  { domain: 'artisan-boreki-kai-baklava-athina.gr', project_id: 'pendro', expires_at: '02.11.2027' },
].map((domain) => ({ ...domain, nameservers: ownNameservers, period_years: 2, renewal_price_eur: PRICE_EUR }))

/** The registrar of the Greek domains. */
export function dnhostRoutes(app: Api, company: Company) {
  const state = storedState(company, 'dnhost', (): RegistrarStatus => ({ account: { connected: false }, domains: [] }))
  const edge = keepEdge(company)

  // Checks the link and hands over the domains in one step, so a handler that needs the list
  // cannot forget the check.
  function requireLink(): RegistrarDomain[] {
    const { account, domains = [] } = state.get()
    if (!account?.connected) throw new Refusal(409, 'DNHOST hesabı bağlı değil.')
    return domains
  }

  // A list that already has entries is kept, so domains bought earlier are still there after
  // disconnecting and linking again. The two first domains are entered only when the list is
  // empty.
  function link(username: string, auth_mode: string) {
    const { domains = [] } = state.get()
    const account = {
      connected: true,
      provider: 'DNHOST (EETT Yetkili)',
      username,
      auth_mode,
      last_synced_at: syncTime(),
    }
    state.change({ account, domains: domains.length ? domains : first })
  }

  app.get('/api/domains/dnhost/status', { config: forEverybody }, () => {
    const { account, domains = [] } = state.get()
    const { default_nameservers } = edge.state.get()
    return {
      account: { ...account, default_nameservers },
      domains: domains.map((one) => ({ ...one, cloudflare_proxied: leadsHere(one.nameservers ?? []) })),
    }
  })

  app.post('/api/domains/dnhost/quick-connect', { config: forConnections }, () => {
    link('pendro-artisan-admin', 'api')
    return { ok: true }
  })

  app.post('/api/domains/dnhost/connect', { config: forConnections, schema: { body: Connect } }, ({ body }) => {
    const { auth_mode, username, api_token = '', password = '' } = body
    // A secret left out has become an empty string, which is shorter than the minimum and so gets
    // the same 401 as a wrong one.
    checkSecret(auth_mode === 'api' ? api_token : password, 'DNHOST bu bilgilerle giriş yapılmasına izin vermedi.')
    link(username, auth_mode)
    return { ok: true, message: `DNHOST hesabı bağlandı: ${username}` }
  })

  app.post('/api/domains/dnhost/disconnect', { config: forConnections }, () => {
    // Replaces the account alone; the domains stay in the state for the next link.
    state.change({ account: { connected: false } })
    return { ok: true }
  })

  app.post('/api/domains/dnhost/sync', { config: forConnections }, () => {
    const domains = requireLink()
    state.change({ account: { ...state.get().account, last_synced_at: syncTime() } })
    return { ok: true, message: `${domains.length} alan adı güncel.` }
  })

  app.put('/api/domains/dnhost/nameservers', { config: forConnections, schema: { body: Nameservers } }, ({ body }) => {
    const domains = requireLink()
    // All three refusals (409, 422, 404) come before the write, so a bad request leaves the old
    // nameservers in force.
    const nameservers = requireNameservers(body.nameservers)
    if (!domains.some(({ domain }) => domain === body.domain)) throw new Refusal(404, 'Bu alan adı hesapta yok.')
    state.change({ domains: domains.map((one) => (one.domain === body.domain ? { ...one, nameservers } : one)) })
    edge.notice(body.domain, nameservers)
    return { ok: true }
  })

  app.post('/api/domains/dnhost/register', { config: forConnections, schema: { body: Register } }, ({ body }) => {
    const domains = requireLink()
    // Accepts lower case only, so "Yeni.gr" ends in a 422 and the exact comparison below is enough
    // to find a duplicate.
    const domain = requireDomain(body.domain)
    if (!domain.endsWith('.gr')) throw new Refusal(422, 'Bu kayıtçı yalnızca .gr alan adlarını satar.')
    if (domains.some((one) => one.domain === domain)) throw new Refusal(409, `${domain} zaten sizin.`)
    // Takes both a linked Cloudflare account and the buyer's wish. If either is missing, the
    // domain gets the registrar's own nameservers.
    const isEdgeLinked = edge.state.get().connected && body.auto_delegate_cloudflare
    // Adding the zone changes the edge, so it stands after the refusals: a domain that cannot be
    // bought leaves no zone behind.
    const nameservers = isEdgeLinked ? edge.addZone(domain).name_servers! : ownNameservers
    const expires = new Date()
    // A day that the target year lacks rolls over: 29 February 2028 plus one year becomes 1 March
    // 2029.
    expires.setFullYear(expires.getFullYear() + body.period_years)
    const bought = {
      domain,
      nameservers,
      project_id: body.project_id,
      period_years: body.period_years,
      renewal_price_eur: PRICE_EUR,
      expires_at: expires.toLocaleDateString('tr-TR', { dateStyle: 'short' }),
    }
    // The new domain goes to the end of the list, where the test looks for it.
    state.change({ domains: [...domains, bought] })
    edge.notice(domain, nameservers)
    return { ok: true }
  })
}
