import type { Api } from '../api.ts'
import type { Company } from '../company.ts'
import { agentLoginRoutes } from './accounts/agentLogins.ts'
import { googleAccountRoutes } from './accounts/googleAccounts.ts'
import { signInPageRoutes } from './accounts/signInPage.ts'
import { callRoutes } from './calls.ts'
import { cloudflareRoutes } from './cloudflare.ts'
import { dnhostRoutes } from './dnhost.ts'
import { githubRoutes } from './github.ts'
import { metaRoutes } from './meta.ts'
import { netgsmRoutes } from './netgsm.ts'
import { spaceshipRoutes } from './spaceship.ts'
import { supabaseRoutes } from './supabase.ts'
import { telegramRoutes } from './telegram.ts'
import { viberRoutes } from './viber.ts'
import { zevadevRoutes } from './zevadev.ts'
import { zohoRoutes } from './zoho.ts'

/**
 * The outside services to which the company's accounts are linked, each played by a small stand-in in a file of its
 * own. A new one is entered here. What was done on it is kept with `storedState`, secrets only as `maskSecret` shows them.
 */
const services: ((app: Api, company: Company) => void)[] = [
  callRoutes,
  googleAccountRoutes,
  agentLoginRoutes,
  signInPageRoutes,
  supabaseRoutes,
  githubRoutes,
  metaRoutes,
  dnhostRoutes,
  spaceshipRoutes,
  cloudflareRoutes,
  zohoRoutes,
  zevadevRoutes,
  netgsmRoutes,
  viberRoutes,
  telegramRoutes,
]

export function serviceRoutes(app: Api, company: Company) {
  for (const open of services) open(app, company)
}
