import { computed, ref, watch } from 'vue'
import { randomBase36 } from '@/platform/ids'
import { inTime } from '@/platform/requests/patience'
import { searchFor } from '@/text/folded'
import { plainName } from '@/text/plainName'
import { keptForm } from '@/ui/fields/keptForm'
import type { Workspace } from '@/workspace'
import type { UserAccount, UserLists } from '../contract'
import { createLists } from '../createLists'
import { toggled } from '../roles/changes'
import { createRoles } from '../roles/createRoles'
import { writeEnrollments } from '../signIn/enrollments'
import { keepAccount } from '../signIn/lockMarks'
import { type AccountForm, bodyOf, formOf, idOf, isOwner, newAccount, rightsIn, rightsOfRole } from './accountForm'

export type RoleFilter = 'all' | 'master' | 'parent' | 'student' | 'user'

const failedSave = { otherwise: 'Sunucu hatası', before: '⚠️ Kaydedilemedi: ', unanswered: '⚠️ Kayıt hatası: ' }

const nameOf = ({ display_name, username }: Pick<UserAccount, 'display_name' | 'username'>) => display_name || username

type Neighbours = Pick<Workspace, 'insideOf' | 'questions' | 'server' | 'toast' | 'users'>

/** Who has an account: found, written, deleted. */
export function createAccounts(workspace: Neighbours) {
  const { questions, server, toast, users } = workspace
  const { getRoleDef, projectsCatalog } = workspace.insideOf(createRoles)
  const { areRightsKnown, learnRights } = workspace.insideOf(createLists)
  const usersListSearch = ref('')
  const usersListRoleFilter = ref<RoleFilter>('all')
  const editingUserForm = ref<AccountForm | null>(null)
  /** A new account that is not saved yet, without its password. */
  const begun = keptForm('tovin_new_account', newAccount)
  watch(editingUserForm, (form) => form?.isNew && (begun.value = { ...form, pin: '' }), { deep: true })
  const showEditUserPassword = ref(false)
  const isSavingUser = ref(false)
  /** Forms that were closed without saving, perhaps after a press on "save" that has not left yet. */
  const givenUp = new WeakSet<AccountForm>()
  /** Whose deletion is on its way: a second one would only be refused. */
  const deleting = new Set<string>()

  const projectIds = () => projectsCatalog.value.map(({ id }) => id)

  const filteredUsersList = computed(() => {
    const isMeant = searchFor(usersListSearch.value)
    const role = usersListRoleFilter.value
    return users.usersList.value.filter(
      (user) => (role === 'all' || user.role === role) && isMeant(user.username, user.display_name),
    )
  })

  const formNow = (user: UserAccount) => formOf(user, projectsCatalog.value, areRightsKnown.value)
  const entryOf = ({ id }: Pick<UserAccount, 'id'>) => users.usersList.value.find((user) => idOf(user) === id)

  watch(users.usersList, () => editingUserForm.value && follow(editingUserForm.value), { flush: 'sync' })

  /** The rights that were not changed in the form become those that the list tells now. */
  function follow(form: AccountForm) {
    const user = entryOf(form)
    if (!user || !areRightsKnown.value) return
    const { told = {} } = form
    // Another role has brought along its own.
    if (form.knowsRights && form.role !== told.role) return
    const [now, written] = [rightsIn(formNow(user)), rightsIn(form)]
    for (const right of Object.keys(now) as (keyof typeof now)[])
      if (form.knowsRights && String(written[right]) !== String(told[right])) delete now[right]
    Object.assign(form, now, { knowsRights: true })
    Object.assign(told, now)
  }

  function startCreateNewUser() {
    // A second press is no wish to begin anew.
    if (editingUserForm.value?.isNew) return
    showEditUserPassword.value = true
    editingUserForm.value = { ...begun.value }
  }

  function startEditUserAccount(user: UserAccount) {
    showEditUserPassword.value = false
    // Whoever is signed in is known as he was then, and the list may be from this morning.
    const form = formNow(entryOf(user) ?? user)
    form.told = rightsIn(form)
    editingUserForm.value = form
    void users.fetchUsersList()
  }

  function cancelEditUserAccount() {
    const form = editingUserForm.value
    if (form?.isNew) begun.value = newAccount()
    if (form) givenUp.add(form)
    editingUserForm.value = null
  }

  function onEditUserRoleChange() {
    const form = editingUserForm.value
    if (!form) return
    const user = entryOf(form)
    const own = user && formNow(user)
    if (own?.role === form.role) {
      // Whoever takes the choice back leaves that user his own.
      const told = rightsIn(own)
      Object.assign(form, told, { told, knowsRights: own.knowsRights })
    } else Object.assign(form, rightsOfRole(getRoleDef(form.role), projectsCatalog.value))
  }

  /** "*" stands for all there are: one of them can only be taken out of a list that names them. */
  function toggleEditUserProject(projectId: string) {
    const form = editingUserForm.value
    if (!form) return
    const listed = form.allowed_projects.includes('*') ? projectIds() : form.allowed_projects
    form.allowed_projects = toggled(listed, projectId)
  }

  function selectAllEditUserProjects() {
    if (editingUserForm.value) editingUserForm.value.allowed_projects = projectIds()
  }

  function clearEditUserProjects() {
    if (editingUserForm.value) editingUserForm.value.allowed_projects = []
  }

  function toggleEditUserTovinModule(moduleId: string) {
    const form = editingUserForm.value
    if (form) form.tovin_modules = toggled(form.tovin_modules, moduleId)
  }

  function toggleEditUserYorunSubject(subjectId: string) {
    const form = editingUserForm.value
    if (form) form.yorun_allowed_subjects = toggled(form.yorun_allowed_subjects, subjectId)
  }

  /** Why the form cannot be saved as it is. */
  function flawOf({ isNew, username, pin }: AccountForm): string {
    const name = plainName(username)
    if (!name) return '⚠️ Kullanıcı adı boş bırakılamaz.'
    // It would get the other one's id, and so overwrite it.
    const isTaken =
      isOwner({ id: '', username }) || users.usersList.value.some((one) => plainName(one.username) === name)
    if (isNew && isTaken) return `⚠️ "${name}" kullanıcı adı zaten kullanılıyor.`
    return isNew && !pin.trim() ? '⚠️ Yeni kullanıcı için bir giriş şifresi / PIN belirleyin.' : ''
  }

  async function saveEditingUserAccount() {
    const form = editingUserForm.value
    if (!form || isSavingUser.value) return
    const flaw = flawOf(form)
    if (flaw) return toast.showGuideToast(flaw)
    isSavingUser.value = true
    if (form.isNew || (await isStillThere(form))) await save(form)
    isSavingUser.value = false
  }

  async function isStillThere(form: AccountForm): Promise<boolean> {
    if (!(await learnRights(failedSave)) || givenUp.has(form)) return false
    // The next one may have been opened meanwhile: then the list has reached only that one.
    follow(form)
    if (entryOf(form)) return true
    // Saved now, it would come back.
    toast.showGuideToast('⚠️ Kaydedilemedi: Böyle bir kullanıcı yok.')
    return false
  }

  async function save(form: AccountForm) {
    const askedAt = users.moment()
    const account = bodyOf(form, projectsCatalog.value)
    // Whoever was renamed keeps the id of the old name.
    if (form.isNew && users.usersList.value.some(({ id }) => id === account.id)) account.id += `_${randomBase36(4)}`
    const reply = await server.post<UserLists & { user?: UserAccount }>('/api/auth/users/save', account, inTime())
    if (reply.ok) {
      await users.applyUserLists(reply.body, askedAt)
      if (account.pin) renameEnrollment(account.username, account.display_name)
      if (reply.body?.user) keepOwn(reply.body.user, account.username)
      // Another one may have been opened meanwhile.
      if (editingUserForm.value === form) cancelEditUserAccount()
    } else void users.fetchUsersList()
    const done = `✅ "${account.display_name}" kullanıcı bilgileri ve modül yetkileri kaydedildi!`
    toast.tellOutcome(reply, done, failedSave)
  }

  function renameEnrollment(username: string, displayName: string) {
    const { biometricEnrolledMap } = users
    const enrollment = biometricEnrolledMap.value[username]
    if (!enrollment) return
    biometricEnrolledMap.value = { ...biometricEnrolledMap.value, [username]: { ...enrollment, displayName } }
    writeEnrollments(biometricEnrolledMap.value)
  }

  /** Who changes the own account sees it at once, here and after a reload. */
  function keepOwn(saved: UserAccount, username: string) {
    if (plainName(users.currentUserAccount.value.username) !== username) return
    users.currentUserAccount.value = keepAccount({ ...users.currentUserAccount.value, ...saved })
  }

  async function deleteUserAccountById(user: UserAccount) {
    if (!user.id || deleting.has(user.id)) return
    if (isOwner(user)) return toast.showGuideToast('⚠️ Ana yönetici (Admin) hesabı silinemez.')
    const isSure = await questions.ask({
      title: `"${nameOf(user)}" kullanıcısını silmek istediğinize emin misiniz?`,
      confirm: 'Sil',
      isDangerous: true,
    })
    if (!isSure) return
    deleting.add(user.id)
    const askedAt = users.moment()
    const path = `/api/auth/users/${encodeURIComponent(user.id)}/delete`
    const reply = await server.post<UserLists>(path, undefined, inTime())
    deleting.delete(user.id)
    if (reply.ok) {
      await users.applyUserLists(reply.body, askedAt)
      if (editingUserForm.value?.id === user.id) cancelEditUserAccount()
    } else void users.fetchUsersList()
    toast.tellOutcome(reply, `🗑️ "${nameOf(user)}" kullanıcısı silindi.`, {
      otherwise: '',
      before: '⚠️ Silinemedi: ',
      unanswered: '⚠️ Kullanıcı silme hatası: ',
    })
  }

  return {
    usersListSearch,
    usersListRoleFilter,
    filteredUsersList,
    editingUserForm,
    showEditUserPassword,
    isSavingUser,
    startCreateNewUser,
    startEditUserAccount,
    cancelEditUserAccount,
    onEditUserRoleChange,
    toggleEditUserProject,
    selectAllEditUserProjects,
    clearEditUserProjects,
    toggleEditUserTovinModule,
    toggleEditUserYorunSubject,
    saveEditingUserAccount,
    deleteUserAccountById,
  }
}
