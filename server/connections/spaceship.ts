/*
 * Plays the second registrar, whose domains can be led to Cloudflare or to nameservers of one's
 * own. The stored list holds plain domains; `domainsShown` adds the Cloudflare flag for each
 * reading, and `find` looks a domain up in that enriched list. Delegating writes the new
 * nameservers, tells the edge and then reads the domain again for the answer. No real DNS is
 * asked: the check route reports the nameservers that are stored.
 */
import { Type } from 'typebox'
import type { LiveDns, RegistrarDomain, RegistrarStatus } from '../../src/wire/connections/registrars.ts'
import { type Api, Optional, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { keepEdge, leadsHere } from './cloudflare.ts'
import { requireNameservers, syncTime } from './domains.ts'
import { storedState } from './storedState.ts'
import { checkSecret } from './secrets.ts'
import { forConnections, forEverybody } from '../users/forWhom.ts'

const Text = Type.String({ maxLength: 500 })
const Connect = Type.Object({
  auth_mode: Type.Union([Type.Literal('api_v1'), Type.Literal('panel_rpa')]),
  api_key: Text,
  api_secret: Text,
  panel_username: Text,
  panel_password: Text,
  auto_cloudflare_zone_sync: Type.Boolean(),
})
/**
 * Provider and mode accept a single value each, so another one fails at the schema. Leaving
 * `nameservers` out is what asks for a Cloudflare zone.
 */
const Delegate = Type.Object({
  domain: Text,
  provider: Type.Literal('custom'),
  execution_mode: Type.Literal('auto'),
  auto_create_cloudflare_zone: Type.Boolean(),
  nameservers: Optional(Type.Array(Text, { maxItems: 13 })),
})
const Named = Type.Object({ domain: Text })

const first: RegistrarDomain[] = [
  { domain: 'dulmo.investments', project_id: 'dulmo', purchase_price_usd: 9.98, renewal_price_usd: 61.48 },
  { domain: 'kuloterin.capital', project_id: 'kuloterin', purchase_price_usd: 12.98, renewal_price_usd: 48.24 },
].map((domain) => ({ ...domain, nameservers: ['launch1.spaceship.example', 'launch2.spaceship.example'] }))

/** The registrar of the global domains. */
export function spaceshipRoutes(app: Api, company: Company) {
  const state = storedState(company, 'spaceship', (): RegistrarStatus => ({
    account: { connected: false },
    domains: [],
  }))
  const edge = keepEdge(company)

  // Worked out at each call, so the flag cannot lag behind a change of nameservers.
  const domainsShown = () =>
    (state.get().domains ?? []).map((one) => ({ ...one, cloudflare_proxied: leadsHere(one.nameservers ?? []) }))
  const status = (): RegistrarStatus => ({ account: state.get().account, domains: domainsShown() })

  // Refuses a missing link with 409 before it looks for the name, so the 404 means that the
  // account is there but the domain is not. What it returns is a copy; changing it does not change
  // the state.
  function find(name: string): RegistrarDomain {
    if (!state.get().account?.connected) throw new Refusal(409, 'Spaceship hesabı bağlı değil.')
    const found = domainsShown().find(({ domain }) => domain === name)
    if (!found) throw new Refusal(404, 'Bu alan adı hesapta yok.')
    return found
  }
  const liveDns = ({ domain, nameservers, cloudflare_proxied }: RegistrarDomain): LiveDns => ({
    domain,
    live_nameservers: nameservers,
    delegated_to_cloudflare: cloudflare_proxied,
  })

  app.get('/api/domains/spaceship/status', { config: forEverybody }, status)

  app.post('/api/domains/spaceship/connect', { config: forConnections, schema: { body: Connect } }, ({ body }) => {
    const isKey = body.auth_mode === 'api_v1'
    // Each mode has its own secret, and the other one may stay empty: with "api_v1" the panel
    // password is not looked at.
    checkSecret(
      isKey ? body.api_secret : body.panel_password,
      'Spaceship bu bilgilerle giriş yapılmasına izin vermedi.',
    )
    const { domains = [] } = state.get()
    const username = isKey ? 'Spaceship API v1' : body.panel_username
    const account = { connected: true, username, auth_mode: body.auth_mode, last_synced_at: syncTime() }
    // An existing list outlives a new link, along with the nameservers set in it. The first two
    // domains are used for an empty list.
    state.change({ account, domains: domains.length ? domains : first })
    // Read after the change, so the answer already shows the new account and the domains.
    return { ...status(), ok: true }
  })

  app.post('/api/domains/spaceship/disconnect', { config: forConnections }, () => {
    state.change({ account: { connected: false } })
    return { ok: true }
  })

  app.post('/api/domains/spaceship/sync', { config: forConnections }, () => {
    const { account } = state.get()
    if (!account?.connected) throw new Refusal(409, 'Spaceship hesabı bağlı değil.')
    state.change({ account: { ...account, last_synced_at: syncTime() } })
    return { ok: true }
  })

  app.post(
    '/api/domains/spaceship/delegate-cloudflare',
    { config: forConnections, schema: { body: Delegate } },
    ({ body }) => {
      // Has to come first: an unknown domain or a missing link then ends the request before a zone
      // is added.
      const { domain } = find(body.domain)
      const nameservers = body.nameservers ? requireNameservers(body.nameservers) : edge.addZone(domain).name_servers!
      // Taken from the state and not from `domainsShown`, otherwise the derived Cloudflare flag
      // would be written into the stored domains.
      const { domains = [] } = state.get()
      state.change({ domains: domains.map((one) => (one.domain === domain ? { ...one, nameservers } : one)) })
      edge.notice(domain, nameservers)
      // Looked up again because the copy found at the start still has the old nameservers. After
      // "ns1.baska.example" is set, this answer names it and reports the delegation as false.
      return { ...liveDns(find(domain)), ok: true }
    },
  )

  app.get(
    '/api/domains/spaceship/verify-dns/:domain',
    { config: forEverybody, schema: { params: Named } },
    ({ params }) => ({
      ...liveDns(find(params.domain)),
      ok: true,
    }),
  )
}
