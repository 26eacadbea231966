import { createHash, randomBytes } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { Type } from 'typebox'
import { DEFAULT_PUBLIC_PROFILES, mayEnterParentPanel, type UserAccount } from '../../src/pages/yorun/access/records.ts'
import { credentialsOf } from '../access/credentials.ts'
import { type Api, Id, Optional, Refusal } from '../api.ts'
import type { Company } from '../company.ts'

const open = { open: true }
const Login = Type.Object({
  username: Id,
  pin: Type.String({ maxLength: 200 }),
  project_id: Id,
  device_id: Optional(Type.String()),
  device_token: Optional(Type.String()),
})

const hashOf = (token: string) => createHash('sha256').update(token).digest('hex')
const tokenOf = ({ headers }: FastifyRequest) => String(headers['x-user-token'] ?? '')

/**
 * The family that uses the learning app, and how it signs in there: all that this server knows of people so far. Only
 * `requireParent` is used outside this file.
 */
export function peopleOfLearningApp(app: Api, { settings, records, devices }: Company) {
  const sessions = records.shelf<{ username: string }>('yorun_sessions')

  const find = (username: string | undefined) => DEFAULT_PUBLIC_PROFILES.find((user) => user.username === username)
  const signedIn = (request: FastifyRequest): UserAccount | undefined =>
    find(sessions.get(hashOf(tokenOf(request)))?.username)

  app.get('/api/auth/public-profiles', { config: open }, () => ({
    profiles: DEFAULT_PUBLIC_PROFILES,
    projects_catalog: [],
  }))

  app.post('/api/auth/user-login', { config: open, schema: { body: Login } }, (request) => {
    const { username, pin, project_id, device_id: id = '', device_token: token = '' } = request.body
    if (!devices.identify(credentialsOf(request) ?? { id, token })) throw new Refusal(403, 'Bu cihaz onaylı değil.')
    const user = find(username.toLowerCase())
    const kept = user && settings.yorunPins[user.username]
    if (!kept || hashOf(kept) !== hashOf(pin)) throw new Refusal(401, 'Hatalı şifre/PIN.')
    if (!['*', project_id].some((project) => user.allowed_projects.includes(project)))
      throw new Refusal(403, 'Bu projeye erişim yetkiniz yok.')
    const userToken = randomBytes(32).toString('base64url')
    sessions.put(hashOf(userToken), { username: user.username })
    return { ok: true, user: { ...user, token: userToken }, user_token: userToken }
  })

  // The main page asks the same address about its owner.
  app.addHook('preHandler', async (request, reply) => {
    const isAsked = request.routeOptions.url === '/api/auth/user-session'
    if (!isAsked || (request.query as { project_id?: string }).project_id !== 'yorun') return
    const user = signedIn(request)
    const device_approved = Boolean(devices.identify(credentialsOf(request)))
    return reply.send({ authenticated: Boolean(user), project_allowed: Boolean(user), device_approved, user })
  })

  return {
    requireParent(request: FastifyRequest) {
      if (!mayEnterParentPanel(signedIn(request) ?? null)) throw new Refusal(403, 'Bunun için ebeveyn girişi gerekir.')
    },
  }
}
