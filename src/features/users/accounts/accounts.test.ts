// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { createWorkspace } from '@/main/createWorkspace'
import { held } from '../../../../tests/support/conversationPage'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import type { UserAccount } from '../contract'
import { createLists } from '../createLists'
import { builtInProjects } from '../roles/catalog'
import { createAccounts } from './createAccounts'

const LIST = 'GET /api/auth/users'
const SAVE = 'POST /api/auth/users/save'
const orvel: UserAccount = { id: 'usr_orvel', username: 'orvel', role: 'master' }
const ada: UserAccount = { id: 'usr_ada', username: 'ada', display_name: 'Ada Lovelace', role: 'parent', pin: '••' }

function page(routes: Record<string, unknown> = {}) {
  const net = fakeNetwork({ [LIST]: () => ({ users: workspace.users.usersList.value }), ...routes })
  const workspace = createWorkspace(net.network)
  workspace.users.usersList.value = [orvel, ada]
  const { areRightsKnown } = workspace.insideOf(createLists)
  areRightsKnown.value = true
  const accounts = workspace.insideOf(createAccounts)
  const said = () => workspace.toast.updateGuideToast.value
  return { ...net, ...workspace, accounts, areRightsKnown, said }
}

beforeEach(() => [localStorage, sessionStorage].forEach((store) => store.clear()))

it.each<[string, string, string, string]>([
  ['blank', '  ', '1', '⚠️ Kullanıcı adı boş bırakılamaz.'],
  ['taken', ' ADA ', '1', '⚠️ "ada" kullanıcı adı zaten kullanılıyor.'],
  ['taken, with a Turkish capital', 'İnci', '1', '⚠️ "inci" kullanıcı adı zaten kullanılıyor.'],
  ['the owner’s', 'Orvel', '1', '⚠️ "orvel" kullanıcı adı zaten kullanılıyor.'],
  ['without a PIN', 'can', ' ', '⚠️ Yeni kullanıcı için bir giriş şifresi / PIN belirleyin.'],
])('sends no new user whose name is %s', async (_, username, pin, flaw) => {
  const { accounts, requests, said, users } = page()
  users.usersList.value = [ada, { ...ada, username: 'inci' }]
  accounts.startCreateNewUser()
  Object.assign(accounts.editingUserForm.value!, { username, pin })
  await accounts.saveEditingUserAccount()
  expect([said(), requests]).toEqual([flaw, []])
  accounts.startCreateNewUser()
  expect(accounts.editingUserForm.value).toMatchObject({ username, pin })
})

it('finds a new user whom an earlier page has begun, but for the PIN, until he is given up', async () => {
  const begun = page().accounts
  begun.startCreateNewUser()
  Object.assign(begun.editingUserForm.value!, { username: 'can', pin: '9876' })
  await nextTick()
  expect(JSON.stringify(sessionStorage)).not.toContain('9876')
  const { accounts } = page()
  accounts.startCreateNewUser()
  expect(accounts.editingUserForm.value).toMatchObject({ username: 'can', pin: '' })
  accounts.cancelEditUserAccount()
  accounts.startCreateNewUser()
  expect(accounts.editingUserForm.value!.username).toBe('')
})

it('saves what was changed and keeps the old PIN', async () => {
  const { accounts, sent, users } = page({ [SAVE]: { users: [orvel], user: { ...ada, display_name: 'Ada' } } })
  users.currentUserAccount.value = ada
  accounts.startEditUserAccount(ada)
  expect(accounts.editingUserForm.value!.pin).toBe('')
  accounts.editingUserForm.value!.role = 'student'
  accounts.onEditUserRoleChange()
  await accounts.saveEditingUserAccount()
  const { body } = sent(SAVE)[0]!
  expect(body).toMatchObject({ username: 'ada', role: 'student', allowed_projects: ['yorun'] })
  expect(body).not.toHaveProperty('pin')
  expect([users.usersList.value, accounts.editingUserForm.value]).toEqual([[orvel], null])
  expect(users.currentUserAccount.value.display_name).toBe('Ada')
  expect(localStorage.getItem('tovin_current_user_account')).not.toContain('pin')
})

it('gives one user other rights than the role has', async () => {
  const { accounts, sent, users } = page({ [SAVE]: { users: [orvel] } })
  users.usersList.value = [{ ...ada, allowed_projects: ['*'], yorun_permissions: { tovin_modules: ['chat'] } }]
  accounts.startEditUserAccount(ada)
  // A look at another role changes nothing.
  for (const role of ['student', 'parent'] as const) {
    accounts.editingUserForm.value!.role = role
    accounts.onEditUserRoleChange()
  }
  accounts.toggleEditUserProject('ssh')
  accounts.toggleEditUserTovinModule('terminal')
  accounts.toggleEditUserYorunSubject('math')
  await accounts.saveEditingUserAccount()
  const { allowed_projects, yorun_permissions } = sent(SAVE)[0]!.body
  expect(allowed_projects).toEqual(builtInProjects.map(({ id }) => id).filter((id) => id !== 'ssh'))
  expect(yorun_permissions).toMatchObject({
    tovin_modules: ['chat', 'terminal'],
    allowed_subjects: ['history', 'greek_lang', 'environment'],
  })
})

it('saves no guesses over rights that could not be read', async () => {
  const full = { ...ada, allowed_projects: ['ssh'], yorun_permissions: { tovin_modules: ['terminal'] } }
  const { accounts, areRightsKnown, routes, said, sent } = page({ [SAVE]: {}, [LIST]: { status: 500 } })
  areRightsKnown.value = false
  accounts.startEditUserAccount(ada)
  accounts.editingUserForm.value!.display_name = 'Ada L.'
  await accounts.saveEditingUserAccount()
  expect([said(), sent(SAVE), accounts.editingUserForm.value?.display_name]).toEqual([
    '⚠️ Kaydedilemedi: Yetkiler okunamadı.',
    [],
    'Ada L.',
  ])
  routes[LIST] = { users: [full] }
  await accounts.saveEditingUserAccount()
  const rights = { allowed_projects: ['ssh'], yorun_permissions: { tovin_modules: ['terminal'] } }
  expect(sent(SAVE)[0]!.body).toMatchObject({ display_name: 'Ada L.', ...rights })
})

it('begins with the rights that somebody has now, and not with those of the sign-in or of this morning', async () => {
  const told = { ...ada, allowed_projects: ['ssh', 'pendro'] }
  const now = held({ users: [{ ...ada, allowed_projects: ['ssh'] }] })
  const { accounts, users } = page({ [LIST]: now.answer })
  users.usersList.value = [orvel, told]
  accounts.startEditUserAccount({ ...ada, allowed_projects: ['*'] })
  const form = accounts.editingUserForm.value!
  expect(form.allowed_projects).toEqual(['ssh', 'pendro'])
  accounts.toggleEditUserTovinModule('terminal')
  now.release()
  await vi.waitFor(() => expect(form.allowed_projects).toEqual(['ssh']))
  expect(form.tovin_modules).toContain('terminal')
})

it('takes over what became of the rights while the form was open, but for those that were changed in it', async () => {
  const { accounts, users } = page()
  accounts.startEditUserAccount(ada)
  const projects = () => accounts.editingUserForm.value!.allowed_projects
  users.usersList.value = [{ ...ada, allowed_projects: ['ssh'] }]
  expect(projects()).toEqual(['ssh'])
  accounts.toggleEditUserProject('pendro')
  users.usersList.value = [{ ...ada, allowed_projects: [] }]
  expect(projects()).toEqual(['ssh', 'pendro'])
})

it('brings nobody back who was deleted while the form was open', async () => {
  const { accounts, routes, said, sent } = page({ [SAVE]: {} })
  accounts.startEditUserAccount(ada)
  routes[LIST] = { users: [orvel] }
  await accounts.saveEditingUserAccount()
  expect([said(), sent(SAVE)]).toEqual(['⚠️ Kaydedilemedi: Böyle bir kullanıcı yok.', []])
})

it('saves an account, with the rights that it has by now, also when the next one is opened at once', async () => {
  const { accounts, routes, sent } = page({ [SAVE]: {} })
  accounts.startEditUserAccount(ada)
  accounts.toggleEditUserTovinModule('terminal')
  routes[LIST] = { users: [orvel, { ...ada, allowed_projects: ['ssh'] }] }
  const isSaved = accounts.saveEditingUserAccount()
  accounts.startEditUserAccount(orvel)
  await isSaved
  const custom_permissions = { tovin_modules: ['terminal'] }
  expect(sent(SAVE)[0]?.body).toMatchObject({ id: ada.id, allowed_projects: ['ssh'], custom_permissions })
  expect(accounts.editingUserForm.value?.id).toBe(orvel.id)
})

it('saves nothing for whoever gives the form up before anything has left', async () => {
  const { accounts, sent } = page({ [SAVE]: {} })
  accounts.startEditUserAccount(ada)
  const isSaved = accounts.saveEditingUserAccount()
  accounts.cancelEditUserAccount()
  await isSaved
  expect(sent(SAVE)).toEqual([])
})

it('says that nothing was saved without a line', async () => {
  const { accounts, routes, said, sent } = page({ [SAVE]: {} })
  accounts.startEditUserAccount(ada)
  delete routes[LIST]
  await accounts.saveEditingUserAccount()
  expect([said(), sent(SAVE)]).toEqual(['⚠️ Kayıt hatası: Sunucuya ulaşılamadı.', []])
})

it('lets no new user take the place of one who was renamed', async () => {
  const { accounts, sent, users } = page({ [SAVE]: {} })
  users.usersList.value = [{ id: 'usr_can', username: 'deniz' }]
  accounts.startCreateNewUser()
  Object.assign(accounts.editingUserForm.value!, { username: 'can', pin: '1' })
  await accounts.saveEditingUserAccount()
  expect(sent(SAVE)[0]!.body.id).toMatch(/^usr_can_\w{4}$/)
})

it('keeps form and list where the server refuses, and says why', async () => {
  const { accounts, said, users } = page({ [SAVE]: { status: 409, body: { detail: 'Alınmış.' } } })
  accounts.startEditUserAccount(ada)
  await accounts.saveEditingUserAccount()
  expect(said()).toBe('⚠️ Kaydedilemedi: Alınmış.')
  expect([users.usersList.value.length, accounts.editingUserForm.value?.username]).toEqual([2, 'ada'])
})

it('saves an account that has no id of its own', async () => {
  const { accounts, sent, users } = page({ [SAVE]: {} })
  const old = { username: 'talvia' } as UserAccount
  users.usersList.value = [orvel, old]
  accounts.startEditUserAccount(old)
  await accounts.saveEditingUserAccount()
  expect(sent(SAVE)[0]?.body.id).toBe('usr_talvia')
})

it('lists a new user whom only a gateway has confirmed', async () => {
  const can = { id: 'usr_can', username: 'can' }
  const { accounts, said, users } = page({
    [SAVE]: { status: 502, text: '<h1>Bad Gateway' },
    [LIST]: { users: [orvel, can] },
  })
  accounts.startCreateNewUser()
  Object.assign(accounts.editingUserForm.value!, { username: 'can', pin: '1' })
  await accounts.saveEditingUserAccount()
  expect(said()).toContain('yine de yapılmış olabilir')
  await vi.waitFor(() => expect(users.usersList.value).toEqual([orvel, can]))
})

it('deletes after a yes, but never the owner', async () => {
  const path = 'POST /api/auth/users/usr_ada/delete'
  const { accounts, questions, sent, said, users } = page({ [path]: { users: [orvel] } })
  await accounts.deleteUserAccountById(orvel)
  expect(said()).toBe('⚠️ Ana yönetici (Admin) hesabı silinemez.')
  accounts.startEditUserAccount(ada)
  for (const [isSure, requests] of [
    [false, 0],
    [true, 1],
  ] as const) {
    const isDone = accounts.deleteUserAccountById(ada)
    await vi.waitFor(() => expect(questions.question.value).not.toBeNull())
    questions.answer(isSure)
    await isDone
    expect(sent(path)).toHaveLength(requests)
  }
  expect([users.usersList.value, accounts.editingUserForm.value]).toEqual([[orvel], null])
})

it('lets no late answer bring back an older list', async () => {
  const late = held({ users: [orvel, ada] })
  const { accounts, routes, sent, users } = page({ [LIST]: late.answer, [SAVE]: { users: [orvel] } })
  const isRead = users.fetchUsersList()
  await vi.waitFor(() => expect(sent(LIST)).toHaveLength(1))
  routes[LIST] = { users: [orvel, ada] }
  accounts.startEditUserAccount(ada)
  await accounts.saveEditingUserAccount()
  late.release()
  await isRead
  expect(users.usersList.value).toEqual([orvel])
})

it('finds people by any part of their names, and by role', () => {
  const { accounts } = page()
  accounts.usersListSearch.value = ' LOVE '
  expect(accounts.filteredUsersList.value).toEqual([ada])
  accounts.usersListRoleFilter.value = 'master'
  expect(accounts.filteredUsersList.value).toEqual([])
})
