import type { HoldRecipient } from '../contract'
import type { AddressBook, ViberGroup } from './addressBook'

/** What is known of a block that is to be sent. */
export interface Block {
  /** "viber", "whatsapp", or empty: then the text decides. */
  channel: string
  /** A phone number, or "group:" and a name; may be empty. */
  recipient: string
  /** What stands right above the block, and all that the answer says before it. */
  near: string
  message: string
}

/** A person or a group, or more than one who could be meant. */
type Found = { digits: string; name: string } | { group: string; name: string } | { candidates: string[] }

/**
 * Nobody is chosen by default: where the texts leave a doubt, the user must say who is meant. So too without an address
 * book, which knows the owner's own numbers.
 */
export function findRecipient({ channel, recipient, near, message }: Block, book: AddressBook | null): HoldRecipient {
  const found = book && (named(recipient, book) ?? search(near, book) ?? search(message, book))
  const groupName = found && 'group' in found ? found.group : ''
  const isViber = Boolean(groupName) || channel === 'viber' || (!channel && /viber|biber/i.test(message))
  return {
    isViber,
    isGroup: Boolean(groupName),
    groupName,
    recipientDigits: found && 'digits' in found ? found.digits : '',
    displayName: found && 'name' in found ? found.name : '',
    ambiguous: Boolean(found && 'candidates' in found),
    candidatesHint: found && 'candidates' in found ? found.candidates.join(', ') : '',
  }
}

const digitsOf = (text: string) => text.replace(/\D/g, '')
const nameOf = (digits: string, { contacts }: AddressBook) =>
  contacts.find(({ phone }) => phone === digits)?.name ?? `+${digits}`

function named(recipient: string, book: AddressBook): Found | null {
  const group = /^group:(.*)$/is.exec(recipient)?.[1]?.trim()
  if (group) return { group, name: book.groups.find(({ name }) => name === group)?.shortName ?? group }
  const digits = digitsOf(recipient)
  return digits && !book.ownPhones.has(digits) ? { digits, name: nameOf(digits, book) } : null
}

function search(text: string, book: AddressBook): Found | null {
  return (
    oneOf(
      matchKnownViberGroups(text, book),
      ({ name, shortName }) => ({ group: name, name: shortName }),
      ({ name }) => name,
    ) ??
    namedGroup(text) ??
    oneOf(
      extractPhones(text, book),
      (digits) => ({ digits, name: nameOf(digits, book) }),
      (digits) => `${nameOf(digits, book)} (+${digits})`,
    ) ??
    oneOf(
      book.contacts.filter(({ pattern }) => pattern.test(text)),
      ({ name, phone }) => ({ digits: phone, name }),
      ({ name, phone }) => `${name} (+${phone})`,
    )
  )
}

function oneOf<Match>(
  matches: Match[],
  found: (match: Match) => Found,
  candidate: (match: Match) => string,
): Found | null {
  if (!matches.length) return null
  return matches.length === 1 ? found(matches[0]!) : { candidates: matches.map(candidate) }
}

const groupInQuotes =
  /viber(?:['’]\p{L}+)?[^.\n]{0,18}?[`"'«*]{1,2}\s*([^`"'»*\n]{3,60}?)\s*[`"'»*]{1,2}\s*(?:grub|kanal)/iu

/** "Viber'da «Ekip» grubuna" */
function namedGroup(text: string): Found | null {
  const group = groupInQuotes.exec(text)?.[1]?.trim()
  return group ? { group, name: group } : null
}

/** A number ends with its last digit: "+30 690 000 0001 5 koli" orders five boxes. */
const phone = /\+?(?:30\s*69\d(?:[\s-]*\d){7}|90\s*5\d(?:[\s-]*\d){8}|30\d{10}|90\d{10})(?!\d)/g

export function extractPhones(text: string, { ownPhones }: AddressBook): string[] {
  const all = (text.match(phone) ?? []).map(digitsOf)
  return [...new Set(all)].filter((digits) => digits.length >= 10 && !ownPhones.has(digits))
}

export function matchKnownViberGroups(text: string, { groups, generalGroup }: AddressBook): ViberGroup[] {
  const matched = groups.filter(({ pattern }) => pattern.test(text))
  if (!generalGroup || matched.length < 2 || !matched.some(({ name }) => name.includes(generalGroup.region)))
    return matched
  const rest = text.replace(new RegExp(generalGroup.regionalPhrase.source, 'giu'), '')
  const isGeneralMeant = generalGroup.pattern.test(rest)
  const others = isGeneralMeant ? matched : matched.filter(({ name }) => name !== generalGroup.name)
  return others.length ? others : matched
}
