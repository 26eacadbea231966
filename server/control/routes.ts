import { Type } from 'typebox'
import type { ChatEvent } from '../../src/wire/events.ts'
import { type Api, Id, largestBody, Nullable, oneOf, Optional, Refusal } from '../api.ts'
import { type Company, plantFirst } from '../company.ts'
import { soundPost } from '../reconciliation/outbox.ts'
import { plantSamples } from '../seed/plant.ts'
import { type Disturbance, disturb } from './disturbance.ts'

/*
 * How tests steer this server. It is there only with TOVIN_CONTROL=1, and answers only programs on the same machine.
 *
 *   POST /api/control/event     {event, device_id?}                  sends an event to one device, or to all: {heard}
 *   POST /api/control/disturb   {path, method?, delay?, status?, detail?, text?, hang?, lose?: "request" | "reply", times?}
 *                                                                    see disturbance.ts
 *   POST /api/control/line      {close?, isMute?, isDeaf?}           closes all sockets; says nothing; hears nothing
 *   POST /api/control/device    {device_id, status}                  "approved", "rejected" or "expired"
 *   POST /api/control/user      {username, allowed_projects?}    ends the user's sign-ins, or changes the projects
 *   POST /api/control/agent     {speed}                              0 holds the agent still
 *   POST /api/control/voice     {heard?, dispatches?}                what is heard; whether a direct send is carried out
 *   POST /api/control/mail      {refuses?: [address], breaksAfter?}  whom the mail service refuses, after how many letters
 *                                                                    it answers nobody
 *   GET  /api/control/outbox                                         {letters}: what left the company, oldest first
 *   POST /api/control/reconciliation {moment, period?}               the running month is over and prepared ("next"), or
 *                                                                    it is ten on the first ("day1") or second ("day2")
 *   GET  /api/control/requests  ?path=                               {requests}: what was asked, oldest first; what came
 *                                                                    over the socket stands there as method "SOCKET"
 *   POST /api/control/reset     {records?}                           ends all disturbances and forgets the requests;
 *                                                                    with `records` true, everything that was kept too
 */

interface Asked {
  at: number
  method: string
  path: string
  query?: Record<string, unknown>
  device_id?: string
  body?: unknown
}

declare module 'fastify' {
  interface FastifyRequest {
    asked?: Asked
  }
}

const Flag = Optional(Type.Boolean())
const Event = Type.Object({
  event: Type.Unsafe<ChatEvent>(Type.Object({ type: Type.String() })),
  device_id: Optional(Id),
})
const Disturb = Type.Object({
  path: Type.String({ pattern: '^/' }),
  method: Optional(Type.String()),
  delay: Optional(Type.Number()),
  status: Optional(Type.Integer({ minimum: 200, maximum: 599 })),
  detail: Optional(Type.String()),
  text: Optional(Type.String()),
  hang: Flag,
  lose: Optional(Type.Union([Type.Literal('request'), Type.Literal('reply')])),
  times: Optional(Type.Integer({ minimum: 1 })),
})
const Line = Type.Object({ close: Flag, isMute: Flag, isDeaf: Flag })
const Device = Type.Object({
  device_id: Id,
  status: Type.Union([Type.Literal('approved'), Type.Literal('rejected'), Type.Literal('expired')]),
})
const User = Type.Object({ username: Id, allowed_projects: Optional(Type.Array(Id)) })
const Agent = Type.Object({ speed: Type.Number({ minimum: 0 }) })
const Voice = Type.Object({ heard: Optional(Type.String()), dispatches: Flag })
const Mail = Type.Object({
  refuses: Optional(Type.Array(Type.String())),
  breaksAfter: Optional(Nullable(Type.Integer({ minimum: 0 }))),
})
const Clock = Type.Object({
  moment: oneOf<'next' | 'day1' | 'day2'>('next', 'day1', 'day2'),
  period: Optional(Type.String()),
})
const Search = Type.Object({ path: Optional(Type.String()) })
const Reset = Type.Object({ records: Flag })

const ownMachine = /^(::ffff:)?127\.|^::1$/
const requestsKept = 2000

export function controlRoutes(app: Api, company: Company) {
  const { sockets, devices, pace, settings } = company
  const disturbances: Disturbance[] = []
  const requests: Asked[] = []
  const config = { open: true }
  const done = { ok: true }

  function note(asked: Omit<Asked, 'at'>): Asked {
    const noted = { at: Date.now(), ...asked }
    requests.push(noted)
    if (requests.length > requestsKept) requests.shift()
    return noted
  }

  app.decorateRequest('asked')
  app.addHook('onRequest', async (request) => {
    const { url, method, headers, query } = request
    const path = url.split('?')[0]!
    if (path.startsWith('/api/control/')) {
      if (!ownMachine.test(request.ip)) throw new Refusal(403, 'Buradan olmaz.')
    } else if (path.startsWith('/api/')) {
      const { token: _token, ...shown } = query as Record<string, unknown>
      request.asked = note({ method, path, query: shown, device_id: headers['x-device-id'] as string | undefined })
    }
  })
  app.addHook('preValidation', async ({ asked, body }) => {
    if (asked) asked.body = body
  })

  sockets.line.overhear = (device_id, frame) => {
    const asked = note({ method: 'SOCKET', path: '/ws/chat', device_id, body: frame })
    try {
      asked.body = JSON.parse(frame)
    } catch {
      // It stays as it came.
    }
  }

  disturb(app, disturbances)

  app.post('/api/control/event', { config, bodyLimit: largestBody, schema: { body: Event } }, (request) => {
    const { event, device_id } = request.body
    return { heard: device_id ? sockets.sendTo(device_id, event) : sockets.sendToAll(event) }
  })

  app.post('/api/control/disturb', { config, schema: { body: Disturb } }, (request) => {
    disturbances.unshift(request.body)
    return done
  })

  app.post('/api/control/line', { config, schema: { body: Line } }, (request) => {
    const { close, ...line } = request.body
    Object.assign(sockets.line, line)
    if (close) sockets.disconnect()
    return done
  })

  app.post('/api/control/device', { config, schema: { body: Device } }, (request) => {
    const { device_id, status } = request.body
    const change = { approved: devices.approve, rejected: devices.reject, expired: devices.expire }[status]
    if (!change(device_id)) throw new Refusal(404, 'Böyle bir cihaz yok.')
    return done
  })

  app.post('/api/control/user', { config, schema: { body: User } }, (request) => {
    const { username, allowed_projects } = request.body
    const account = company.accounts.forSignIn(username)?.account
    if (!account) throw new Refusal(404, 'Böyle bir kullanıcı yok.')
    if (allowed_projects) company.accounts.save({ username, id: account.id, allowed_projects })
    else company.signIns.end(account.id)
    return done
  })

  app.post('/api/control/agent', { config, schema: { body: Agent } }, (request) => {
    pace.speed = request.body.speed
    return done
  })

  app.post('/api/control/voice', { config, schema: { body: Voice } }, (request) => {
    Object.assign(company.voice.manner, request.body)
    return done
  })

  app.post('/api/control/mail', { config, schema: { body: Mail } }, (request) => {
    Object.assign(company.outbox.manner, request.body)
    return done
  })

  app.get('/api/control/outbox', { config }, () => ({ letters: company.outbox.list() }))

  app.post('/api/control/reconciliation', { config, schema: { body: Clock } }, (request) => {
    const { moment, period } = request.body
    if (moment === 'next') company.reconciliation.endMonth()
    else company.reconciliation.passTime(moment, period)
    return done
  })

  app.get('/api/control/requests', { config, schema: { querystring: Search } }, (request) => {
    const { path } = request.query
    return { requests: requests.filter((asked) => !path || asked.path === path) }
  })

  app.post('/api/control/reset', { config, schema: { body: Optional(Reset) } }, (request) => {
    disturbances.length = 0
    requests.length = 0
    Object.assign(sockets.line, { isMute: false, isDeaf: false })
    Object.assign(company.voice.manner, { heard: '', dispatches: true })
    Object.assign(company.outbox.manner, soundPost())
    company.reconciliation.clock.ahead = 0
    pace.speed = settings.agentSpeed
    if (!request.body?.records) return done
    company.turns.stop()
    sockets.disconnect()
    company.records.clear()
    plantFirst(company)
    if (settings.seed) plantSamples(company)
    return done
  })
}
