// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import type { UserAccount } from '../contract'
import { createLists } from '../createLists'
import { allSubjects, builtInProjects } from './catalog'
import { createPermissionTree } from './createPermissionTree'

const SAVE = 'POST /api/auth/users/save'
const ada: UserAccount = { id: 'usr_ada', username: 'ada', role: 'student', project_roles: { ssh: 'x' } }

function page() {
  const net = fakeNetwork({ [SAVE]: {}, 'POST /api/auth/roles/save': {}, 'GET /api/auth/users': { users: [ada] } })
  const workspace = createWorkspace(net.network)
  workspace.users.usersList.value = [ada]
  workspace.insideOf(createLists).areRightsKnown.value = true
  return { ...net, ...workspace, tree: workspace.insideOf(createPermissionTree) }
}

beforeEach(() => localStorage.clear())

it('works on the role whose rights a user has', async () => {
  const { menus, tree } = page()
  expect(tree.isPermModuleActive('terminal')).toBe(true)
  await tree.openUserInPermTree({ role: 'student', project_roles: { yorun: 'ebeveyn' } })
  expect([tree.activePermRoleId.value, menus.settingsActiveTab.value]).toEqual(['parent', 'permissions'])
  tree.togglePermModule('terminal')
  tree.togglePermProject('ssh')
  tree.togglePermYorunPanel('student')
  expect(tree.getActivePermRole()).toMatchObject({
    tovin_modules: ['chat', 'duvivoz', 'terminal'],
    allowed_projects: ['tovin', 'yorun', 'ssh'],
    yorun_permissions: { student_panel: false, parent_panel: true },
  })
})

it('reads no lesson as all lessons, and the first tap chooses one', async () => {
  const { tree } = page()
  await tree.openUserInPermTree({ role: 'user' })
  expect([tree.isPermYorunSubjectActive('math'), tree.isPermYorunSubjectActive('history')]).toEqual([true, true])
  tree.togglePermYorunSubject('math')
  expect([tree.isPermYorunSubjectActive('math'), tree.isPermYorunSubjectActive('history')]).toEqual([true, false])
})

it('gives a user a role with all that it allows', async () => {
  const { sent, toast, tree } = page()
  await tree.assignRoleToUser('master', ada)
  expect(sent(SAVE)[0]!.body).toMatchObject({
    id: 'usr_ada',
    role: 'master',
    email: 'ada@tovin.example',
    project_roles: { ssh: 'x', yorun: '' },
    allowed_projects: builtInProjects.map(({ id }) => id),
    yorun_permissions: { student_panel: true, parent_panel: true },
  })
  expect(toast.updateGuideToast.value).toMatch(/^✅ "ada" kullanıcısına "Ana Yönetici/)
  await tree.savePermTreeForUser()
  expect(sent(SAVE)[1]!.body.yorun_permissions.allowed_subjects).toEqual(allSubjects)
})
