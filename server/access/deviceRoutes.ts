import type { FastifyRequest } from 'fastify'
import { Type } from 'typebox'
import type { Device as ListedDevice } from '../../src/features/users/contract.ts'
import { type Api, Id, Optional, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import type { AccessRequest, Device } from './devices.ts'
import { isNear } from './facts.ts'
import { forAdministrators, forDeviceKeepers } from '../users/forWhom.ts'

const Named = Type.Object({ id: Id })
const Name = Type.String({ pattern: '\\S', maxLength: 200 })
const Rename = Type.Object({ name: Name })
const Rights = Type.Object({ allowed_projects: Type.Array(Id), yorun_role: Type.String({ maxLength: 50 }) })
const Limit = Type.Object({ limit: Optional(Type.String({ pattern: '^[0-9]{1,4}$' })) })
const Entry = Type.Object({
  user_id: Id,
  device_id: Type.String({ pattern: '^[\\w.-]{1,100}$' }),
  device_name: Name,
  platform: Type.String({ maxLength: 200 }),
  description: Type.String({ maxLength: 2000 }),
})

/** The list of devices, and what is decided about them. */
export function deviceRoutes(app: Api, { accounts, deviceFacts, devices, records, signIns, sockets }: Company) {
  function listed(device: Device | AccessRequest): ListedDevice {
    const { device_id: id, token_hash: _hash, os: _os, user_agent: _agent, ...described } = device
    const location = isNear(device.ip) ? 'Yerel ağ' : undefined
    const asked =
      'status' in device
        ? { status: device.status, requested_at: device.requested_at }
        : { status: 'approved', created_at: device.approved_at }
    // A request in the name of the owner's device says whose place would be taken.
    const role = devices.isMaster(id) ? 'master' : 'standard'
    const { workspace_user: _user, ...facts } = deviceFacts.get(id)
    return { ...described, location, ...facts, ...asked, role, id }
  }

  const decide = (change: (id: string) => boolean, refusal: string) => (request: FastifyRequest) => {
    if (!change((request.params as { id: string }).id)) throw new Refusal(409, refusal)
    return { ok: true }
  }

  app.get('/api/devices', { config: forDeviceKeepers }, () => ({ devices: devices.list().map(listed) }))

  const named = { config: forDeviceKeepers, schema: { params: Named } }
  // Whoever is let in under the id of a known device takes its rights over. The one that decides has not asked itself.
  app.post('/api/devices/:id/approve', named, (request) => {
    const { id } = request.params
    if (devices.isMaster(id) && id !== request.device.device_id && signIns.userOf(request)?.role !== 'master')
      throw new Refusal(403, 'Ana cihazın yerini alacak bir cihazı yalnızca ana yönetici onaylayabilir.')
    if (id === request.device.device_id)
      throw new Refusal(409, 'Bu istek bu cihazdan gelmedi, ama onun kimliğini kullanıyor. Reddedin.')
    return decide(devices.approve, 'Bu cihaz onay beklemiyor.')(request)
  })
  app.post('/api/devices/:id/reject', named, decide(devices.reject, 'Bu cihaz reddedilemez.'))
  app.post('/api/devices/:id/delete', named, decide(devices.remove, 'Bu cihaz silinemez.'))

  app.post(
    '/api/devices/:id/rename',
    { config: forDeviceKeepers, schema: { params: Named, body: Rename } },
    (request) => {
      if (!devices.rename(request.params.id, request.body.name.trim())) throw new Refusal(404, 'Böyle bir cihaz yok.')
      return { ok: true }
    },
  )

  app.post(
    '/api/devices/:id/permissions',
    { config: forAdministrators, schema: { params: Named, body: Rights } },
    (request) => {
      if (!devices.list().some(({ device_id }) => device_id === request.params.id))
        throw new Refusal(404, 'Böyle bir cihaz yok.')
      deviceFacts.change(request.params.id, request.body)
      // Its pages come back, and learn what they may still show.
      sockets.disconnect(request.params.id)
      return { ok: true }
    },
  )

  app.get(
    '/api/devices/:id/locations',
    { config: forDeviceKeepers, schema: { params: Named, querystring: Limit } },
    (request) => {
      const { limit = '100' } = request.query
      return { locations: deviceFacts.trail(request.params.id).slice(0, Number(limit)) }
    },
  )

  app.post('/api/auth/user-request-device', { config: forAdministrators, schema: { body: Entry } }, (request) => {
    const { user_id, device_id, device_name, platform, description } = request.body
    const user = accounts.get(user_id)
    if (!user) throw new Refusal(404, 'Böyle bir kullanıcı yok.')
    const unknown = { browser: '', os: '', screen: '', language: '', timezone: '', user_agent: '', ip: '' }
    const entry = { ...unknown, device_id, name: device_name.trim(), platform, description }
    records.together(() => {
      const isNew = devices.enter({ ...entry, token_hash: '', status: 'pending', requested_at: Date.now() / 1000 })
      if (!isNew) throw new Refusal(409, 'Bu cihaz zaten kayıtlı.')
      deviceFacts.change(device_id, { user_id, user_username: user.username })
    })
    return { ok: true }
  })
}
