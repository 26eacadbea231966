import { type FastifyRequest } from 'fastify'
import { Type } from 'typebox'
import type { ProjectCatalogEntry } from '../../src/features/users/roles/records.ts'
import { builtInProjects } from '../../src/features/users/roles/catalog.ts'
import { getUserEffectiveRole } from '../../src/features/users/roles/roleNames.ts'
import { credentialsOf } from '../access/credentials.ts'
import type { Device } from '../access/devices.ts'
import { type Api, Id, Optional, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { mayUse } from './accounts.ts'
import { hashPin } from './pins.ts'
import { forAdministrators, forStrangers } from './forWhom.ts'

const Ids = Type.Array(Id, { maxItems: 1000 })
const Words = Type.String({ maxLength: 300 })
const Flag = Optional(Type.Boolean())
const Features = Type.Record(Type.String(), Ids)
const YorunRights = Type.Object({
  student_panel: Flag,
  parent_panel: Flag,
  allowed_subjects: Optional(Ids),
  tovin_modules: Optional(Ids),
})

const Login = Type.Object({
  username: Words,
  pin: Words,
  project_id: Id,
  device_id: Optional(Type.String()),
  device_token: Optional(Type.String()),
  /** For one order at a page of its own: the workspace stays with whoever has it. */
  is_for_order: Flag,
})
const Session = Type.Object({ project_id: Optional(Id) })
const Named = Type.Object({ id: Id })
const Account = Type.Object({
  id: Optional(Id),
  username: Words,
  display_name: Optional(Words),
  avatar: Optional(Words),
  pin: Optional(Type.String({ minLength: 1, maxLength: 200 })),
  role: Type.Union(['master', 'parent', 'student', 'user'].map((word) => Type.Literal(word as 'user'))),
  status: Optional(Words),
  email: Optional(Words),
  allowed_projects: Optional(Ids),
  yorun_permissions: Optional(YorunRights),
  custom_permissions: Optional(
    Type.Object({
      tovin_modules: Optional(Ids),
      extra_projects: Optional(Ids),
      denied_projects: Optional(Ids),
    }),
  ),
  project_roles: Optional(Type.Record(Type.String(), Type.String())),
  project_features: Optional(Features),
})
const Role = Type.Object({
  id: Id,
  name: Words,
  icon: Words,
  description: Type.String({ maxLength: 2000 }),
  allowed_projects: Ids,
  tovin_modules: Ids,
  yorun_permissions: YorunRights,
  project_features: Optional(Features),
  scope: Type.Literal('system'),
})

/** Who may sign in, what the roles allow, and who is in front of a device. */
export function userRoutes(app: Api, company: Company) {
  const { accounts, deviceFacts, devices, projects, records, roles, signIns, sockets } = company

  /** The projects that can be allowed: also some that have no list of conversations here. */
  function projects_catalog(): ProjectCatalogEntry[] {
    const known = new Set(builtInProjects.map(({ id }) => id))
    const added = projects.list().filter(({ id }) => !known.has(id))
    return [...builtInProjects, ...added.map(({ id, name, icon }) => ({ id, name, icon: icon || '📦' }))]
  }
  const lists = () => ({ users: accounts.list(), roles: roles.list() })

  /** Its pages hear what he may know. What they did not hear while another one sat there they ask for when they return. */
  function seat({ device_id }: Device, user: string) {
    const before = deviceFacts.get(device_id).workspace_user
    if (before === user) return
    deviceFacts.change(device_id, { workspace_user: user })
    if (before) sockets.disconnect(device_id)
  }

  /** Something was decided about him: his pages come back, and learn how he stands now. */
  function callBack(user: string, { device }: FastifyRequest) {
    for (const { device_id } of devices.list())
      if (device_id !== device.device_id && deviceFacts.get(device_id).workspace_user === user)
        sockets.disconnect(device_id)
  }

  app.get('/api/auth/public-profiles', { config: forStrangers }, () => ({
    // The masters come last: mostly, somebody else is in front of a shared device.
    profiles: accounts
      .list()
      .toSorted((one, other) => Number(one.role === 'master') - Number(other.role === 'master'))
      .map(({ id, username, display_name, avatar, role, allowed_projects }) => ({
        id,
        username,
        display_name,
        avatar,
        role,
        allowed_projects,
      })),
    projects_catalog: projects_catalog(),
  }))

  app.post('/api/auth/user-login', { config: forStrangers, schema: { body: Login } }, async (request) => {
    const { username, pin, project_id, device_id: id = '', device_token: token = '', is_for_order } = request.body
    const device = devices.identify(credentialsOf(request) ?? { id, token })
    if (!device) throw new Refusal(403, 'Bu cihaz onaylı değil.')
    const account = await signIns.check(username.trim().toLowerCase(), pin, device.device_id)
    if (account.status !== 'active') throw new Refusal(403, 'Bu hesap kapalı.')
    if (!mayUse(account, project_id)) throw new Refusal(403, 'Bu projeye erişim yetkiniz yok.')
    if (!deviceFacts.mayOpen(device.device_id, project_id))
      throw new Refusal(403, 'Bu cihazın bu uygulamaya erişim yetkisi yok.')
    const userToken = signIns.begin(account.id)
    if (!is_for_order) {
      deviceFacts.change(device.device_id, { user_id: account.id, user_username: account.username })
      if (project_id === 'tovin') seat(device, account.id)
    }
    return { ok: true, user: { ...account, token: userToken }, user_token: userToken }
  })

  // A refusal is a normal answer here: the page reads nothing else.
  app.get('/api/auth/user-session', { config: forStrangers, schema: { querystring: Session } }, (request) => {
    const device = devices.identify(credentialsOf(request))
    const user = device ? signIns.userOf(request) : undefined
    const project = request.query.project_id ?? 'tovin'
    const isAllowed = Boolean(device && user && mayUse(user, project) && deviceFacts.mayOpen(device.device_id, project))
    // A finger or a face takes up an earlier sign-in, and says so only here.
    if (isAllowed && project === 'tovin') seat(device!, user!.id)
    return {
      authenticated: Boolean(user),
      project_allowed: isAllowed,
      device_approved: Boolean(device),
      user,
    }
  })

  app.get('/api/auth/users', { config: forAdministrators }, () => ({
    ...lists(),
    projects_catalog: projects_catalog(),
  }))

  /** Only a master decides about masters: otherwise whoever may administer could become one. */
  function requireRightOver(request: FastifyRequest, ...ofRoles: (string | undefined)[]) {
    if (signIns.userOf(request)?.role !== 'master' && ofRoles.includes('master'))
      throw new Refusal(403, 'Yönetici hesaplarını yalnızca ana yönetici değiştirebilir.')
  }

  app.post('/api/auth/users/save', { config: forAdministrators, schema: { body: Account } }, async (request) => {
    const { pin, ...form } = request.body
    requireRightOver(request, form.role, accounts.get(accounts.idOf(form))?.role)
    const user = accounts.save(form, pin && (await hashPin(pin)))
    if (pin) signIns.end(user.id, request)
    callBack(user.id, request)
    return { ...lists(), user }
  })

  app.post('/api/auth/users/:id/delete', { config: forAdministrators, schema: { params: Named } }, (request) => {
    const { id } = request.params
    requireRightOver(request, accounts.get(id)?.role)
    records.together(() => {
      accounts.remove(id)
      signIns.end(id)
      deviceFacts.forgetUser(id)
    })
    callBack(id, request)
    return lists()
  })

  app.post('/api/auth/roles/save', { config: forAdministrators, schema: { body: Role } }, (request) => {
    const { scope: _scope, ...form } = request.body
    const [before, role] = records.together(() => {
      const saved = roles.save(form)
      accounts.applyRole(...saved)
      return saved
    })
    // The finer ticks come one by one, and shut nobody out.
    if (String(before.allowed_projects) !== String(role.allowed_projects))
      for (const user of accounts.list()) if (getUserEffectiveRole(user) === role.id) callBack(user.id, request)
    return lists()
  })
}
