import { Type } from 'typebox'
import { plainName } from '../../src/text/plainName.ts'
import type { Mailbox, MailDomain, ZohoMailStatus } from '../../src/wire/connections/zoho.ts'
import { type Api, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { keepEdge } from './cloudflare.ts'
import { requireDomain } from './domains.ts'
import { storedState } from './storedState.ts'
import { checkSecret, maskSecret } from './secrets.ts'
import { forConnections, forEverybody } from '../users/forWhom.ts'

const Text = Type.String({ maxLength: 2000 })
const Datacenter = Type.Union([Type.Literal('eu'), Type.Literal('com')])
const Mode = Type.Union([Type.Literal('smtp_imap'), Type.Literal('oauth_api')])
const Addresses = Type.Array(Text, { maxItems: 200 })
const identity = {
  email: Text,
  auth_mode: Mode,
  client_id: Text,
  client_secret: Text,
  grant_code: Text,
  app_password: Text,
}
const Connect = Type.Object({ ...identity, refresh_token: Text, datacenter: Datacenter, primary_domain: Text })
const ConnectMailbox = Type.Object(identity)
const Provision = Type.Object({ domain: Text, create_aliases: Type.Boolean(), aliases: Addresses })
const Approve = Type.Object({ aliases: Addresses })
const Alias = Type.Object({ alias: Text })
const Records = Type.Object({ domain: Text, verification_code: Text, datacenter: Datacenter })
const Test = Type.Object({ recipient: Text, from_alias: Text, subject: Text, message: Text })

type Organisation = ZohoMailStatus & {
  domains: MailDomain[]
  mailboxes: Mailbox[]
  aliases: string[]
  pending_aliases: string[]
  token_masked?: string
}

const address = /^[^\s@]+@[^\s@]+\.[^\s@]+$/
const domainOf = (text: string) => text.split('@')[1] ?? ''

/** The company's mail: an organisation with domains, mailboxes and further addresses. Nothing is sent from here. */
export function zohoRoutes(app: Api, company: Company) {
  const none = (): Organisation => ({ connected: false, domains: [], mailboxes: [], aliases: [], pending_aliases: [] })
  const state = storedState(company, 'zoho', none)
  const edge = keepEdge(company)

  function requireLink(): Organisation {
    const organisation = state.get()
    if (!organisation.connected) throw new Refusal(409, 'Zoho Mail hesabı bağlı değil.')
    return organisation
  }

  function requireAddress(text: string): string {
    if (!address.test(text)) throw new Refusal(422, `"${text}" geçerli bir e-posta adresi değil.`)
    return text
  }

  /** An empty client secret means the one that this server has. */
  function checkIdentity(
    { auth_mode, app_password, grant_code }: { [Field in keyof typeof identity]: string },
    renewal = '',
  ) {
    const secret = auth_mode === 'smtp_imap' ? app_password : grant_code || renewal
    return maskSecret(checkSecret(secret, 'Zoho bu bilgileri kabul etmedi. Kodun süresi dolmuş olabilir.'))
  }

  const isKnown = ({ mailboxes, aliases }: Organisation, text: string) =>
    aliases.includes(text) ||
    mailboxes.some((mailbox) => mailbox.mailbox_address === text || mailbox.aliases?.includes(text))

  function addAliases(wanted: string[]) {
    const organisation = requireLink()
    for (const alias of wanted.map(requireAddress)) {
      if (isKnown(organisation, alias)) throw new Refusal(409, `${alias} zaten var.`)
      if (!organisation.domains.some(({ domain }) => domain === domainOf(alias)))
        throw new Refusal(422, `${domainOf(alias)} bu organizasyonda tanımlı değil.`)
    }
    state.change({
      aliases: [...organisation.aliases, ...wanted],
      pending_aliases: organisation.pending_aliases.filter((alias) => !wanted.includes(alias)),
    })
  }

  app.get('/api/email/zoho/status', { config: forEverybody }, () => {
    const { token_masked: _mask, ...status } = state.get()
    const linked = status.mailboxes.filter(({ api_connected, smtp_connected }) => api_connected || smtp_connected)
    return { ...status, connected_mailboxes: linked.map(({ mailbox_address }) => mailbox_address) }
  })

  app.post('/api/email/zoho/connect', { config: forConnections, schema: { body: Connect } }, ({ body }) => {
    const email = requireAddress(plainName(body.email))
    const token_masked = checkIdentity(body, body.refresh_token)
    const isApi = body.auth_mode === 'oauth_api'
    const flags = { api_connected: isApi, smtp_connected: !isApi }
    const domain = domainOf(email)
    const before = state.get()
    state.change({
      ...flags,
      connected: true,
      client_id: isApi ? body.client_id : undefined,
      token_masked,
      account: {
        email,
        primary_mailbox: email,
        imap_server: `imap.zoho.${body.datacenter}`,
        smtp_server: `smtp.zoho.${body.datacenter}`,
      },
      ...(!before.domains.length && {
        domains: [
          { domain, status: 'ACTIVE', is_primary: true, is_verified: true, mx_configured: true, dkim_configured: true },
          { domain: 'dulmo.example', status: 'PENDING', verification_code: 'zb10000001' },
        ],
        mailboxes: [
          { mailbox_address: email, display_name: 'Orvel', aliases: [`info@${domain}`, `satis@${domain}`], ...flags },
          { mailbox_address: `muhasebe@${domain}`, display_name: 'Muhasebe', aliases: [] },
        ],
        aliases: ['yatirim@dulmo.example'],
      }),
    })
    return { ok: true }
  })

  app.post(
    '/api/email/zoho/mailboxes/connect',
    { config: forConnections, schema: { body: ConnectMailbox } },
    ({ body }) => {
      const { mailboxes } = requireLink()
      if (!mailboxes.some(({ mailbox_address }) => mailbox_address === body.email))
        throw new Refusal(404, `${body.email} bu organizasyonda yok.`)
      checkIdentity(body)
      const isApi = body.auth_mode === 'oauth_api'
      const flags = { api_connected: isApi, smtp_connected: !isApi }
      state.change({
        mailboxes: mailboxes.map((one) => (one.mailbox_address === body.email ? { ...one, ...flags } : one)),
      })
      return { ok: true }
    },
  )

  app.post('/api/email/zoho/disconnect', { config: forConnections }, () => {
    state.forget()
    return { ok: true }
  })

  app.post('/api/email/zoho/sync', { config: forConnections }, () => {
    const { domains, mailboxes } = requireLink()
    return { ok: true, message: `${domains.length} alan adı ve ${mailboxes.length} posta kutusu güncel.` }
  })

  app.post(
    '/api/email/zoho/autonomous-provision',
    { config: forConnections, schema: { body: Provision } },
    ({ body }) => {
      const { domains, pending_aliases } = requireLink()
      const domain = requireDomain(body.domain)
      edge.addZone(domain)
      const isNew = !domains.some((one) => one.domain === domain)
      const added = { domain, status: 'ACTIVE', is_verified: true, mx_configured: true, dkim_configured: true }
      state.change({
        domains: isNew ? [...domains, added] : domains,
        pending_aliases: [...new Set([...pending_aliases, ...body.aliases])],
      })
      return { ok: true }
    },
  )

  app.post('/api/email/zoho/approve-aliases', { config: forConnections, schema: { body: Approve } }, ({ body }) => {
    addAliases(body.aliases)
    return { ok: true }
  })

  app.post('/api/email/zoho/aliases/add', { config: forConnections, schema: { body: Alias } }, ({ body }) => {
    addAliases([body.alias])
    return { ok: true, message: `${body.alias} eklendi.` }
  })

  app.post(
    '/api/email/zoho/apply-cloudflare-dns',
    { config: forConnections, schema: { body: Records } },
    ({ body }) => {
      const { domains } = requireLink()
      if (!domains.some(({ domain }) => domain === body.domain))
        throw new Refusal(404, `${body.domain} bu organizasyonda tanımlı değil.`)
      edge.addZone(body.domain)
      const working = { status: 'ACTIVE', is_verified: true, mx_configured: true, dkim_configured: true }
      state.change({ domains: domains.map((one) => (one.domain === body.domain ? { ...one, ...working } : one)) })
      return { ok: true }
    },
  )

  app.post('/api/email/zoho/send-test', { config: forConnections, schema: { body: Test } }, ({ body }) => {
    requireAddress(body.recipient)
    if (!isKnown(requireLink(), body.from_alias))
      throw new Refusal(422, `${body.from_alias} adresinden gönderilemiyor.`)
    return { ok: true, message: `Test e-postası ${body.recipient} adresine gönderildi.` }
  })
}
