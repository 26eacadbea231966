import { expect, it } from 'vitest'
import type { ZohoMailStatus } from '@/wire/connections/zoho'
import { allAddresses, groupByDomain } from './domainGroups'

/** The tree in short: `*domain: mailbox(name)! +its alias; further alias`, where `*` and `!` mark what is the main one. */
const drawn = (status: ZohoMailStatus | null) =>
  groupByDomain(status).map(({ domain, is_primary, mailboxes, aliases }) => {
    const boxes = mailboxes.map(
      ({ email, displayName, is_main, aliases: own }) =>
        `${email}(${displayName})${is_main ? '!' : ''}${own.map((alias) => ` +${alias}`).join('')}`,
    )
    return `${is_primary ? '*' : ''}${domain}: ${boxes.join(', ')}; ${aliases.join(', ')}`
  })

it.each<[string, ZohoMailStatus | null, string[]]>([
  ['nothing read yet', null, []],
  ['lists that are none', { domains: null, mailboxes: 'x', aliases: {} } as unknown as ZohoMailStatus, []],
  ['only a main address', { account: { email: 'Ana@Bir.eu' } }, ['*bir.eu: Ana@Bir.eu(Ana)!; ']],
  [
    'a main address in capitals, which is not that of its mailbox',
    { account: { email: 'Ana@bir.eu' }, mailboxes: [{ mailbox_address: 'ana@bir.eu' }] },
    ['*bir.eu: ana@bir.eu(ana); '],
  ],
  [
    'records without a whole address',
    { mailboxes: [{ mailbox_address: 'ana' }, {}], aliases: ['bilgi', ' '], domains: [{ domain: ' ' }] },
    [],
  ],
  [
    'an alias of two mailboxes that also stands in the common list, beside a mailbox that does',
    {
      mailboxes: [
        { primary_email: 'A@bir.eu', display_name: 'Ayşe', aliases: ['Satis@bir.eu'] },
        { mailbox_address: 'b@bir.eu', aliases: ['satis@bir.eu'] },
        { mailbox_address: 'b@bir.eu', display_name: 'yine' },
      ],
      aliases: ['satis@bir.eu', 'SATIS@bir.eu', 'a@bir.eu', 'info@iki.eu'],
    },
    ['bir.eu: a@bir.eu(Ayşe) +satis@bir.eu, b@bir.eu(b) +satis@bir.eu; satis@bir.eu', 'iki.eu: ; info@iki.eu'],
  ],
  [
    'the main domains first, each half by name; of two records of a domain the later one',
    {
      domains: [
        { domain: 'a.eu', is_primary: true },
        { domain: 'b.eu', primary_mailbox: 'x@b.eu' },
        { domain: ' Z.eu ', is_primary: true, primary_mailbox: 'ana@z.eu' },
        { domain: 'c.eu', is_primary: true },
        { domain: 'A.eu' },
      ],
      mailboxes: [{ mailbox_address: 'ana@z.eu' }, { mailbox_address: 'yan@z.eu' }],
    },
    ['*c.eu: ; ', '*z.eu: ana@z.eu(ana)!, yan@z.eu(yan); ', 'a.eu: ; ', 'b.eu: x@b.eu(x)!; '],
  ],
])('groups %s', (_, status, tree) => expect(drawn(status)).toEqual(tree))

it('takes a domain for verified, but not for set up, where the server does not say', () => {
  expect(groupByDomain({ domains: [{ domain: 'a.eu' }], aliases: ['x@b.eu'] })).toMatchObject([
    { status: 'ACTIVE', is_verified: true, mx_configured: false, dkim_configured: false },
    { status: 'ACTIVE', is_verified: true, mx_configured: true, dkim_configured: true, primary_mailbox: '' },
  ])
})

it('lists each address once, as the tree shows them', () => {
  const groups = groupByDomain({
    account: { email: 'ana@bir.eu' },
    mailboxes: [{ mailbox_address: 'yan@bir.eu', aliases: ['ek@bir.eu'] }],
    aliases: ['ek@bir.eu', 'son@bir.eu'],
  })
  expect(allAddresses(groups)).toEqual(['yan@bir.eu', 'ek@bir.eu', 'ana@bir.eu', 'son@bir.eu'])
})
