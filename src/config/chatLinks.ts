import { publicOrigin } from './publicOrigin'

/** The maker's web site: its pages are always opened outside the app. Subdomains belong to it. */
export const makerWebDomain = 'zeva.example'

/** Host names that a text may name without "https://" in front and that still become links. */
export const knownBareHosts = [publicOrigin && new URL(publicOrigin).host, makerWebDomain, 'pendro.example'].filter(
  Boolean,
)
