import type { Api } from '../api.ts'
import type { Company } from '../company.ts'
import { supabaseRoutes } from './supabase.ts'

/**
 * The outside services to which the company's accounts are linked, each played by a small stand-in in a file of its
 * own. A new one is entered here. What was done on it is kept with `keepState`, secrets only as `maskSecret` shows them.
 */
const services: ((app: Api, company: Company) => void)[] = [supabaseRoutes]

export function serviceRoutes(app: Api, company: Company) {
  for (const open of services) open(app, company)
}
