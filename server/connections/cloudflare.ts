import { Type } from 'typebox'
import type { CloudflareStatus, CloudflareZone } from '../../src/wire/connections/cloudflare.ts'
import { type Api, Id, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { storedState } from './storedState.ts'
import { checkSecret, maskSecret } from './secrets.ts'
import { requireDomain, syncTime } from './domains.ts'
import { forConnections, forEverybody } from '../users/forWhom.ts'

const Text = Type.String({ maxLength: 500 })
const Connect = Type.Object({ api_token: Text, account_id: Text, email: Text, label: Text })
const Create = Type.Object({ domain: Text })
const Zone = Type.Object({ id: Id })
const Standard = Type.Object({
  origin_ip: Type.String({ format: 'ipv4' }),
  include_email_security: Type.Boolean(),
  enable_strict_ssl: Type.Boolean(),
})

const nameservers = ['ada.ns.edge.example', 'rex.ns.edge.example']

interface Edge extends CloudflareStatus {
  zones: CloudflareZone[]
  token_masked?: string
}

/** The account at the edge provider. Registrars lead domains to it, and mail writes records into its zones. */
export function keepEdge(company: Pick<Company, 'records'>) {
  const state = storedState(company, 'cloudflare', (): Edge => ({ connected: false, zones: [] }))

  function requireLink(): Edge {
    const edge = state.get()
    if (!edge.connected) throw new Refusal(409, 'Cloudflare hesabı bağlı değil.')
    return edge
  }

  function addZone(domain: string): CloudflareZone {
    const { zones } = requireLink()
    const found = zones.find(({ name }) => name === domain)
    if (found) return found
    const zone = { id: `zone-${domain}`, name: domain, name_servers: nameservers, plan: 'Free', status: 'pending' }
    state.change({ zones: [...zones, zone] })
    return zone
  }

  /** A zone begins to work when its domain's nameservers are those of the provider. */
  function notice(domain: string, given: string[]) {
    const status = leadsHere(given) ? 'active' : 'pending'
    state.change({ zones: state.get().zones.map((zone) => (zone.name === domain ? { ...zone, status } : zone)) })
  }

  return { state, requireLink, addZone, notice }
}

export const leadsHere = (given: string[]) => given.length > 0 && given.every((name) => nameservers.includes(name))

export function cloudflareRoutes(app: Api, company: Company) {
  const { state, requireLink, addZone } = keepEdge(company)
  const status = () => {
    const { token_masked: _mask, ...shown } = state.get()
    return shown
  }

  app.get('/api/domains/cloudflare/status', { config: forEverybody }, status)

  app.post('/api/domains/cloudflare/connect', { config: forConnections, schema: { body: Connect } }, ({ body }) => {
    const token = checkSecret(body.api_token, 'Cloudflare bu anahtarı kabul etmedi: yetkisi eksik veya süresi dolmuş.')
    state.change({
      connected: true,
      account_id: body.account_id || '4f8a00000000000000000000000000d1',
      account_name: 'Dulmo Örnek',
      email: body.email || 'alanadi@tovin.example',
      default_nameservers: nameservers,
      last_synced_at: syncTime(),
      token_masked: maskSecret(token),
    })
    if (!state.get().zones.length) addZone('pendro.example')
    return { ...status(), ok: true, message: 'Cloudflare hesabı doğrulandı.' }
  })

  app.post('/api/domains/cloudflare/disconnect', { config: forConnections }, () => {
    state.change({ connected: false, token_masked: undefined })
    return { ok: true }
  })

  app.get('/api/domains/cloudflare/zones', { config: forEverybody }, () => {
    const { zones } = requireLink()
    state.change({ last_synced_at: syncTime() })
    return { ok: true, zones }
  })

  app.post('/api/domains/cloudflare/zones/create', { config: forConnections, schema: { body: Create } }, ({ body }) => {
    const domain = requireDomain(body.domain)
    if (requireLink().zones.some(({ name }) => name === domain))
      throw new Refusal(409, `${domain} için zone zaten var.`)
    addZone(domain)
    return { ok: true, message: `${domain} eklendi. Alan adının nameserver’larını değiştirin.` }
  })

  app.post(
    '/api/domains/cloudflare/zones/:id/apply-standard-dns',
    { config: forConnections, schema: { params: Zone, body: Standard } },
    ({ params }) => {
      if (!requireLink().zones.some(({ id }) => id === params.id)) throw new Refusal(404, 'Böyle bir zone yok.')
      return { ok: true }
    },
  )
}
