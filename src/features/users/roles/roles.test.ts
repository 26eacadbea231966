// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { held } from '../../../../tests/support/conversationPage'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { createLists } from '../createLists'
import { builtInRoles } from './builtInRoles'
import { builtInProjects, getProjectFeatures } from './catalog'
import { cleared, everything, featureToggled, projectToggled } from './changes'
import { createRoleEditor } from './createRoleEditor'
import { createRoles } from './createRoles'
import { mergeRoles } from './merge'
import * as rights from './roleRights'
import type { Role, ServerRole } from './records'
import { getUserEffectiveRole } from './roleNames'

const SAVE = 'POST /api/auth/roles/save'
const [master, parent, student, user] = builtInRoles() as [Role, Role, Role, Role]
const features = (project: string) => getProjectFeatures(project).length
const all = builtInProjects.reduce((sum, { id }) => sum + features(id), 0)
const count = (role: Role) => rights.getRoleActiveFeaturesCount(role, builtInProjects)

beforeEach(() => localStorage.clear())

describe('what a role allows', () => {
  it('is counted', () => {
    expect([master, parent, student, user].map(count)).toEqual([all, 2 + features('yorun'), features('yorun') - 1, 1])
    expect(count({ ...parent, ...cleared() })).toBe(1)
    expect(count({ ...parent, ...everything(builtInProjects) })).toBe(all)
  })

  it('is filled where anything lacks, and emptied only when full', () => {
    const modules = features('tovin')
    const steps = [parent]
    for (let step = 0; step < 3; step++) steps.push({ ...steps.at(-1)!, ...projectToggled(steps.at(-1)!, 'tovin') })
    expect(steps.map((role) => rights.getProjectActiveFeaturesCount(role, 'tovin'))).toEqual([2, modules, 0, modules])
    expect(steps[2]!.allowed_projects).toEqual(['yorun'])
  })

  it('stays open everywhere for a role of all projects: taking one away empties it', () => {
    const wide = { ...user, allowed_projects: ['*'] }
    const role = { ...wide, ...projectToggled(wide, 'pendro') }
    expect([rights.isRoleProjectEnabled(role, 'pendro'), rights.getProjectActiveFeaturesCount(role, 'pendro')]).toEqual(
      [true, 0],
    )
  })

  it.each<[string, Role, string, string, number]>([
    ['one of all that were on unsaid', { ...user, allowed_projects: ['ssh'] }, 'ssh', 'admin', features('ssh') - 1],
    ['a lesson from what is shown: none', { ...student, yorun_permissions: {} }, 'yorun', 'math', 2],
    ['the pupils’ panel, which is open unsaid', { ...student, yorun_permissions: {} }, 'yorun', 'student_panel', 0],
    ['the parents’ panel', student, 'yorun', 'parent_panel', features('yorun')],
  ])('changes by %s', (_, role, project, feature, expected) => {
    const changed = { ...role, ...featureToggled(role, project, feature) }
    expect(rights.getProjectActiveFeaturesCount(changed, project)).toBe(expected)
  })
})

it('takes the server’s roles over its own, and keeps what they leave out', () => {
  const told: ServerRole[] = [
    { id: 'Admin_Master', name: 'Patron' },
    { id: 'parent', tovin_modules: [] },
    { id: 'muhasebe' },
  ]
  const merged = mergeRoles(builtInRoles(), told)
  expect(merged.map(({ id }) => id)).toEqual(['master', 'parent', 'student', 'user', 'muhasebe'])
  expect(merged[0]).toMatchObject({ name: 'Patron', badge: 'Tam Yetkili', allowed_projects: ['*'] })
  expect(merged[1]).toMatchObject({ tovin_modules: [], allowed_projects: ['tovin', 'yorun'] })
  expect(merged[4]).toMatchObject({ name: 'muhasebe', badge: 'Özel Rol', tovin_modules: ['chat'] })
})

it.each([
  [{ role: 'student', project_roles: { yorun: 'ebeveyn' } }, 'parent'],
  [{ role: 'admin_master', project_roles: { yorun: 'öğrenci' } }, 'master'],
  [{ role: 'muhasebe' }, 'user'],
])('knows whose rights somebody has: %o', (account, role) => {
  expect(getUserEffectiveRole(account as { role: 'user' })).toBe(role)
})

it('knows the roles that were told before anybody looked at them', async () => {
  const users = { users: [], roles: [{ id: 'muhasebe' }], projects_catalog: [{ id: 'tovin', name: 'T', icon: '' }] }
  const workspace = createWorkspace(fakeNetwork({ 'GET /api/auth/users': users }).network)
  await workspace.users.fetchUsersList()
  const { projectsCatalog, rolesCatalog } = workspace.insideOf(createRoles)
  expect([rolesCatalog.value.length, projectsCatalog.value.length]).toEqual([5, 1])
})

describe('saving', () => {
  function page(save: unknown) {
    const net = fakeNetwork({ [SAVE]: save })
    const workspace = createWorkspace(net.network)
    const roles = workspace.insideOf(createRoles)
    const { areRightsKnown } = workspace.insideOf(createLists)
    areRightsKnown.value = true
    const tick = (feature: string) => roles.toggleRoleFeature(roles.getRoleDef('ebeveyn'), 'tovin', feature)
    const sent = () => net.sent(SAVE).map(({ body }) => body.tovin_modules.join(' '))
    return { ...net, ...workspace, areRightsKnown, roles, tick, sent }
  }

  it('sends one state after the other, the last one newest, and no older answer undoes a tick', async () => {
    const old = { roles: [{ id: 'parent', tovin_modules: ['chat'] }] }
    const first = held(old)
    const { roles, routes, tick, sent, users } = page(first.answer)
    const list = held(old)
    routes['GET /api/auth/users'] = list.answer
    const isRead = users.fetchUsersList()
    tick('terminal')
    tick('chat')
    tick('admin_panel')
    list.release()
    await isRead
    routes[SAVE] = {}
    first.release()
    await vi.waitFor(() => expect(roles.autoSaveStatusText.value).toBe('Kaydedildi ✓'))
    await vi.waitFor(() => expect(sent()).toHaveLength(2))
    expect(sent()).toEqual(['chat duvivoz terminal', 'duvivoz terminal admin_panel'])
    expect(roles.getRoleDef('parent').tovin_modules).toEqual(['duvivoz', 'terminal', 'admin_panel'])
  })

  it('takes the last tick along when the page ends', () => {
    const { tick, sent } = page(held({}).answer)
    tick('terminal')
    tick('chat')
    dispatchEvent(new Event('pagehide'))
    expect(sent()).toEqual(['chat duvivoz terminal', 'duvivoz terminal'])
  })

  it('goes on after a save that hangs', async () => {
    const patience = new AbortController()
    vi.spyOn(AbortSignal, 'timeout').mockReturnValueOnce(patience.signal)
    const { roles, routes, tick, sent } = page(held({}).answer)
    tick('terminal')
    tick('chat')
    routes[SAVE] = {}
    patience.abort()
    await vi.waitFor(() => expect(roles.autoSaveStatusText.value).toBe('Kaydedildi ✓'))
    expect(sent().at(-1)).toBe('duvivoz terminal')
  })

  it('keeps a refused tick for the next save, and says why it was refused', async () => {
    const { roles, toast, tick } = page({ status: 403, body: { detail: 'Yetkiniz yok.' } })
    tick('terminal')
    await vi.waitFor(() => expect(toast.updateGuideToast.value).toBe('⚠️ Yetki kaydedilemedi: Yetkiniz yok.'))
    expect(roles.autoSaveStatusText.value).toBe('Hata!')
    expect(roles.getRoleDef('parent').tovin_modules).toContain('terminal')
  })

  it('saves no tick on a guess: it shows first what the role allows', async () => {
    const { areRightsKnown, roles, routes, tick, sent } = page({})
    areRightsKnown.value = false
    routes['GET /api/auth/users'] = { users: [], roles: [{ id: 'parent', tovin_modules: ['terminal'] }] }
    tick('terminal')
    await vi.waitFor(() => expect(roles.getRoleDef('parent').tovin_modules).toEqual(['terminal']))
    expect(sent()).toEqual([])
  })

  it('takes a whole application back as it was, also where nothing was said of it', () => {
    const { roles } = page({})
    const isFull = () => rights.isRoleProjectFullyEnabled(roles.getRoleDef('parent'), 'pendro')
    roles.change(roles.getRoleDef('parent'), { allowed_projects: ['pendro'] })
    const before = roles.toggleRoleProjectSmart(roles.getRoleDef('parent'), 'pendro')
    expect(isFull()).toBe(false)
    roles.change(roles.getRoleDef('parent'), before!)
    expect(isFull()).toBe(true)
  })

  it('never touches the master', () => {
    const { roles, requests } = page({})
    const role = roles.getRoleDef('admin_master')
    roles.toggleRoleProjectSmart(role, 'tovin')
    roles.toggleRoleFeature(role, 'tovin', 'chat')
    roles.toggleAllRoleFeatures(role, false)
    expect([requests, count(roles.getRoleDef('master'))]).toEqual([[], all])
  })
})

it('renames a role with the ticks of that moment, after the save that runs', async () => {
  const first = held({})
  const net = fakeNetwork({ [SAVE]: first.answer, 'GET /api/auth/users': { users: [] } })
  const workspace = createWorkspace(net.network)
  workspace.insideOf(createLists).areRightsKnown.value = true
  const roles = workspace.insideOf(createRoles)
  const editor = workspace.insideOf(createRoleEditor)
  editor.startEditRole(roles.getRoleDef('master'))
  expect(editor.editingRoleId.value).toBeNull()
  editor.startEditRole(roles.getRoleDef('parent'))
  editor.editingRoleForm.value.name = 'Veli'
  roles.toggleRoleFeature(roles.getRoleDef('parent'), 'tovin', 'terminal')
  const isSaved = editor.saveRoleDefinition()
  expect(net.sent(SAVE)).toHaveLength(1)
  first.release()
  await isSaved
  expect(net.sent(SAVE)[1]!.body).toMatchObject({ name: 'Veli', tovin_modules: ['chat', 'duvivoz', 'terminal'] })
  expect([roles.getRoleDef('parent').name, editor.editingRoleId.value]).toEqual(['Veli', null])
})
