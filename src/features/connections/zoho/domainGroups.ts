import { plainName } from '@/text/plainName'
import type { Mailbox, MailDomain, ZohoMailStatus } from '@/wire/connections/zoho'

/** A domain with everything that receives mail at it. */
export interface MailDomainGroup {
  domain: string
  status: string
  is_primary: boolean
  is_verified: boolean
  mx_configured: boolean
  dkim_configured: boolean
  /** With what the provider has the domain's owner prove himself. */
  verification_code: string
  primary_mailbox: string
  mailboxes: MailboxEntry[]
  /** Addresses that belong to no mailbox address of the domain. */
  aliases: string[]
}

export interface MailboxEntry {
  email: string
  displayName: string
  is_main: boolean
  aliases: string[]
  api_connected?: boolean
  smtp_connected?: boolean
}

const plain = (text: unknown) => (typeof text === 'string' ? plainName(text) : '')
const listOf = <Entry>(list: Entry[] | undefined): Entry[] => (Array.isArray(list) ? list : [])
export const localPart = (address: string) => address.split('@')[0]!
const domainOf = (address: string) => plain(address.split('@')[1])

/** A domain that only shows in an address: what it receives tells that it works. */
const workingDomain = (domain: string, primary_mailbox = ''): MailDomainGroup => ({
  domain,
  status: 'ACTIVE',
  is_primary: false,
  is_verified: true,
  mx_configured: true,
  dkim_configured: true,
  verification_code: '',
  primary_mailbox,
  mailboxes: [],
  aliases: [],
})

/**
 * The organisation as a tree: domains, their mailboxes, the further addresses of each. The passes build on each other,
 * so their order matters.
 */
export function groupByDomain(status: ZohoMailStatus | null | undefined): MailDomainGroup[] {
  if (!status) return []
  const groups = new Map<string, MailDomainGroup>()
  const primary = status.account?.primary_mailbox || status.account?.email || ''

  for (const record of listOf(status.domains)) addDomain(record)
  if (primary.includes('@') && !groups.has(domainOf(primary)))
    groups.set(domainOf(primary), { ...workingDomain(domainOf(primary), primary), is_primary: true })
  for (const mailbox of listOf(status.mailboxes)) addMailbox(mailbox)
  for (const group of groups.values()) fillWithItsMainAddress(group)
  for (const alias of listOf(status.aliases)) addAlias(plain(alias))

  return [...groups.values()].toSorted(
    (one, other) => Number(other.is_primary) - Number(one.is_primary) || one.domain.localeCompare(other.domain),
  )

  function addDomain(record: MailDomain) {
    const domain = plain(record.domain)
    if (!domain) return
    groups.set(domain, {
      domain,
      status: record.status || 'ACTIVE',
      is_primary: record.is_primary === true,
      is_verified: record.is_verified !== false,
      mx_configured: record.mx_configured === true,
      dkim_configured: record.dkim_configured === true,
      verification_code: record.verification_code || '',
      primary_mailbox: record.primary_mailbox || (primary.endsWith(`@${domain}`) ? primary : ''),
      mailboxes: [],
      aliases: [],
    })
  }

  function addMailbox(mailbox: Mailbox) {
    const email = plain(mailbox.mailbox_address || mailbox.primary_email)
    if (!email.includes('@')) return
    const group = groupOf(email, email)
    if (!group.mailboxes.some((entry) => entry.email === email))
      group.mailboxes.push({
        email,
        displayName: mailbox.display_name || localPart(email),
        is_main: email === primary || (group.is_primary && email === group.primary_mailbox),
        aliases: listOf(mailbox.aliases).map(plain),
        api_connected: mailbox.api_connected,
        smtp_connected: mailbox.smtp_connected,
      })
    group.primary_mailbox ||= email
  }

  function fillWithItsMainAddress({ primary_mailbox: email, mailboxes }: MailDomainGroup) {
    if (email && !mailboxes.length) mailboxes.push({ email, displayName: localPart(email), is_main: true, aliases: [] })
  }

  function addAlias(alias: string) {
    if (!alias.includes('@')) return
    const { aliases, mailboxes } = groupOf(alias)
    if (!aliases.includes(alias) && !mailboxes.some(({ email }) => email === alias)) aliases.push(alias)
  }

  function groupOf(address: string, primary_mailbox?: string): MailDomainGroup {
    const domain = domainOf(address)
    const group = groups.get(domain) ?? workingDomain(domain, primary_mailbox)
    groups.set(domain, group)
    return group
  }
}

/** Every address of the tree once, in the order in which the tree shows them. */
export const allAddresses = (groups: MailDomainGroup[]): string[] => [
  ...new Set(
    groups
      .flatMap(({ mailboxes, primary_mailbox, aliases }) => [
        ...mailboxes.flatMap((mailbox) => [mailbox.email, ...mailbox.aliases]),
        primary_mailbox,
        ...aliases,
      ])
      .filter(Boolean),
  ),
]
