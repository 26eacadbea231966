import { Type } from 'typebox'
import type { Api } from '../api.ts'
import type { Company } from '../company.ts'
import { credentialsOf, giveCookie } from './credentials.ts'
import { type Credentials, hasExpired } from './devices.ts'
import { isNear } from './facts.ts'
import { forStrangers } from '../users/forWhom.ts'

const Words = Type.String({ maxLength: 2000 })
const Description = Type.Object({
  device_id: Type.String({ pattern: '^[\\w.-]{1,100}$' }),
  name: Type.String({ pattern: '\\S', maxLength: 200 }),
  description: Words,
  platform: Words,
  browser: Words,
  os: Words,
  screen: Words,
  language: Words,
  timezone: Words,
  user_agent: Words,
})

export function accessRoutes(app: Api, { devices }: Company) {
  function standing(credentials: Credentials | null) {
    const device = devices.identify(credentials)
    const request = device ? null : devices.requestOf(credentials)
    const known = device ?? request
    if (!known) return null
    return {
      status: request?.status ?? 'approved',
      is_master: device?.is_master ?? false,
      is_expired: request ? hasExpired(request, Date.now() / 1000) : false,
      name: known.name,
      description: known.description,
      location: isNear(known.ip) ? 'Yerel ağ' : undefined,
      ip: known.ip,
    }
  }

  app.get('/api/auth/check', { config: forStrangers }, (request, reply) => {
    const credentials = credentialsOf(request)
    const answer = standing(credentials)
    if (!answer) return reply.code(401).send({ detail: 'Bu cihaz tanınmıyor.' })
    if (credentials && answer.status === 'approved') giveCookie(reply, credentials)
    return answer
  })

  app.post('/api/auth/register', { config: forStrangers, schema: { body: Description } }, (request, reply) => {
    const { body } = request
    const credentials = { id: body.device_id, token: devices.register({ ...body, name: body.name.trim() }, request.ip) }
    const answer = standing(credentials)
    if (answer?.status === 'approved') giveCookie(reply, credentials)
    return { ...answer, token: credentials.token }
  })
}
