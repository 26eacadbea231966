import { edge } from '@/config/connections'

/** Where a domain is to be led: the first list that names a pair, the settings last. Empty while nobody knows. */
export const chooseNameservers = (...lists: (string[] | undefined)[]): string[] =>
  [...lists, edge.nameservers].find((names) => names && names.length > 1) ?? []

export const nameserversMissing =
  'Cloudflare nameserver’ları bilinmiyor: Cloudflare hesabını bağlayın veya ayarlara ekleyin.'
