import type { Workspace } from '@/workspace'

/** Patterns recognise a name in a text, however it is written. */
export interface Contact {
  name: string
  /** Digits, with the country's code. */
  phone: string
  pattern: RegExp
}

export interface ViberGroup {
  name: string
  shortName: string
  pattern: RegExp
}

/** One group's name is also a part of a regional group's name. */
export interface GeneralGroup {
  /** The word in the regional group's name. */
  region: string
  name: string
  pattern: RegExp
  /** Matches what a text says of the regional group. */
  regionalPhrase: RegExp
}

export interface AddressBook {
  contacts: Contact[]
  groups: ViberGroup[]
  ownPhones: Set<string>
  generalGroup: GeneralGroup | null
}

/** The same as the server keeps it, with the patterns as texts. */
interface StoredAddressBook {
  contacts?: { name: string; phone: string; pattern: string }[]
  viber_groups?: { name: string; short_name?: string; pattern: string }[]
  own_phones?: string[]
  general_group?: { region: string; name: string; pattern: string; regional_phrase: string } | null
}

/** On a network that hangs, the owner is asked instead. */
const LIMIT_MS = 8000

/** Personal data: it comes from the server when it is first needed, and is part of no file that the public can read. */
export function createAddressBook({ server }: Pick<Workspace, 'server'>) {
  let book: AddressBook | null = null
  let request: Promise<void> | null = null

  async function fetchBook() {
    const signal = AbortSignal.timeout(LIMIT_MS)
    const { ok, body } = await server.get<StoredAddressBook>('/api/settings/address-book', { signal })
    if (ok && body) book = readBook(body)
    request = null
  }

  return {
    /** Null while it is not known. */
    known: () => book,
    load: () => (request ??= fetchBook()),
  }
}

export function readBook(stored: StoredAddressBook): AddressBook {
  const { contacts = [], viber_groups = [], own_phones = [], general_group: general } = stored
  return {
    contacts: contacts.flatMap(({ name, phone, pattern }) =>
      withPattern(pattern, (one) => ({ name, phone, pattern: one })),
    ),
    groups: viber_groups.flatMap(({ name, short_name, pattern }) =>
      withPattern(pattern, (one) => ({ name, shortName: short_name || name, pattern: one })),
    ),
    ownPhones: new Set(own_phones),
    generalGroup:
      (general &&
        withPattern(general.pattern, (pattern) =>
          withPattern(general.regional_phrase, (regionalPhrase) => ({ ...general, pattern, regionalPhrase })),
        ).flat()[0]) ||
      null,
  }
}

/** An entry whose pattern cannot be read recognises nobody. */
function withPattern<Entry>(pattern: string, entry: (pattern: RegExp) => Entry): Entry[] {
  try {
    return [entry(new RegExp(pattern, 'iu'))]
  } catch {
    return []
  }
}
