/*
 * Holds the rules for domain names and nameserver lists, and the clock text, that the registrars
 * share.
 */
import { plainName } from '../../src/text/plainName.ts'
import { Refusal } from '../api.ts'

/** What the services about domains have in common. */

const clock = new Intl.DateTimeFormat('tr-TR', { dateStyle: 'short', timeStyle: 'short', timeZone: 'Europe/Istanbul' })
export const syncTime = () => clock.format(new Date())

/**
 * At least two labels of 1 to 63 characters, none with a hyphen at either end, and a last one of
 * letters: "yeni.gr" passes, "-a.gr" and "yeni" fail.
 */
const form = /^(?=.{4,253}$)(?:[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?\.)+[a-z]{2,63}$/

export function requireDomain(domain: string): string {
  if (!form.test(domain)) throw new Refusal(422, `"${domain}" geçerli bir alan adı değil.`)
  return domain
}

export function requireNameservers(names: string[]): string[] {
  if (!names.length) throw new Refusal(422, 'En az bir nameserver gerekli: boş liste alan adını yayından kaldırırdı.')
  return names.map((name) => requireDomain(plainName(name)))
}
