import { Type } from 'typebox'
import type { SupabaseProject, SupabaseStatus } from '../../src/wire/connections/supabase.ts'
import { type Api, Id, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { storedState } from './storedState.ts'
import { checkSecret, maskSecret } from './secrets.ts'
import { forConnections, forEverybody } from '../users/forWhom.ts'

const Connect = Type.Object({ token: Type.String({ pattern: '\\S', maxLength: 500 }) })
const Restore = Type.Object({ project_id: Id })

const firstProjects: SupabaseProject[] = [
  { id: 'qkzmwdrvtnpa', name: 'tovin-core', status: 'ACTIVE_HEALTHY', region: 'eu-central-1' },
  { id: 'hbxfyeoluscj', name: 'pendro-arsiv', status: 'INACTIVE', region: 'eu-west-1' },
]

const clock = new Intl.DateTimeFormat('tr-TR', { dateStyle: 'short', timeStyle: 'medium', timeZone: 'Europe/Istanbul' })

/** The database service: projects that fall asleep when nobody asks them anything for some days. */
export function supabaseRoutes(app: Api, company: Company) {
  const state = storedState(company, 'supabase', (): SupabaseStatus => ({ account: { connected: false } }))
  const done = { ok: true }

  function requireLink(): SupabaseStatus {
    const status = state.get()
    if (!status.account?.connected) throw new Refusal(409, 'Supabase hesabı bağlı değil.')
    return status
  }

  app.get('/api/connections/supabase/status', { config: forEverybody }, () => state.get())

  app.post('/api/connections/supabase/connect', { config: forConnections, schema: { body: Connect } }, ({ body }) => {
    const token = checkSecret(body.token.trim(), 'Supabase bu token’ı kabul etmedi: süresi dolmuş veya iptal edilmiş.')
    state.change({
      account: { connected: true, primary_status: 'ACTIVE' },
      projects: firstProjects,
      keepalive: { cron_installed: true, schedule: '0 6 */3 * *' },
      credentials: { token_masked: maskSecret(token) },
    })
    return done
  })

  app.post('/api/connections/supabase/disconnect', { config: forConnections }, () => {
    state.forget()
    return done
  })

  app.post('/api/connections/supabase/keepalive', { config: forConnections }, () => {
    const { keepalive, projects = [] } = requireLink()
    const awake = projects.filter(({ status }) => status === 'ACTIVE_HEALTHY').length
    const last_log = `${clock.format(new Date())} • ${awake}/${projects.length} proje yanıt verdi`
    state.change({ keepalive: { ...keepalive, last_log } })
    return done
  })

  app.post('/api/connections/supabase/restore', { config: forConnections, schema: { body: Restore } }, ({ body }) => {
    const { projects = [] } = requireLink()
    if (!projects.some(({ id }) => id === body.project_id)) throw new Refusal(404, 'Böyle bir Supabase projesi yok.')
    state.change({
      projects: projects.map((one) => (one.id === body.project_id ? { ...one, status: 'ACTIVE_HEALTHY' } : one)),
    })
    return done
  })
}
