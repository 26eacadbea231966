import { nextTick, ref } from 'vue'
import { internalMailDomain } from '@/config/mail'
import { ownerAccount } from '@/config/owner'
import { inTime } from '@/platform/requests/patience'
import { plainName } from '@/text/plainName'
import type { Workspace } from '@/workspace'
import type { UserAccount, UserLists } from '../contract'
import { createLists } from '../createLists'
import { allModules, allSubjects } from './catalog'
import { toggled } from './changes'
import { createRoles, elementOfRole } from './createRoles'
import { isMasterRole } from './roleRights'
import type { PermissionTree, Role, YorunRights } from './records'
import { getUserEffectiveRole, yorunWords, type RoleWord } from './roleNames'

const nameOf = ({ display_name, username }: UserAccount) => display_name || username
/** Unlike the cards of the roles, the tree takes an empty list of lessons for all of them. */
const subjectsOf = (rights?: YorunRights) => (rights?.allowed_subjects?.length ? rights.allowed_subjects : allSubjects)

type Neighbours = Pick<Workspace, 'insideOf' | 'menus' | 'server' | 'toast' | 'users'>

/** What one user may do: the rights of the role that the user has, one by one or given as a whole. */
export function createPermissionTree(workspace: Neighbours) {
  const { menus, server, toast, users } = workspace
  const roles = workspace.insideOf(createRoles)
  const { learnRights } = workspace.insideOf(createLists)
  const activePermRoleId = ref('master')
  const permTreeUserId = ref(ownerAccount.username)
  const isSavingPermTree = ref(false)

  const projectIds = () => roles.projectsCatalog.value.map(({ id }) => id)

  async function openUserInPermTree(user: Pick<UserAccount, 'role' | 'project_roles'>) {
    const role = getUserEffectiveRole(user)
    activePermRoleId.value = role
    roles.expandedRoleTrees[role] = true
    menus.selectSettingsTab('permissions')
    await nextTick()
    bringRoleIntoView(role)
  }

  function getActivePermRole(): Role {
    const id = activePermRoleId.value || 'master'
    const catalog = roles.rolesCatalog.value
    return catalog.find((role) => role.id === id || role.backend_id === id) ?? catalog[0]!
  }

  /** The master may do everything, and nothing changes that. */
  const reads = (isActive: (role: Role) => boolean) => {
    const role = getActivePermRole()
    return isMasterRole(role) || isActive(role)
  }
  function change(news: (role: Role) => PermissionTree) {
    const role = getActivePermRole()
    if (!isMasterRole(role)) roles.change(role, news(role))
  }

  const isPermProjectActive = (id: string) =>
    reads(({ allowed_projects = [] }) => allowed_projects.includes('*') || allowed_projects.includes(id))
  const togglePermProject = (id: string) =>
    change(({ allowed_projects = ['tovin'] }) => ({ allowed_projects: toggled(allowed_projects, id) }))
  const toggleAllProjectsForPermUser = (grantAll = true) =>
    change(() => ({ allowed_projects: grantAll ? projectIds() : [] }))

  const isPermModuleActive = (id: string) => reads(({ tovin_modules = [] }) => tovin_modules.includes(id))
  const togglePermModule = (id: string) =>
    change(({ tovin_modules = ['chat'] }) => ({ tovin_modules: toggled(tovin_modules, id) }))
  const toggleAllModulesForPermUser = (grantAll = true) =>
    change(() => ({ tovin_modules: grantAll ? [...allModules] : [] }))

  const isPermYorunSubjectActive = (id: string) =>
    reads(({ yorun_permissions }) => subjectsOf(yorun_permissions).includes(id))
  const togglePermYorunSubject = (id: string) =>
    change(({ yorun_permissions: rights }) => ({
      yorun_permissions: { ...rights, allowed_subjects: toggled(rights?.allowed_subjects ?? allSubjects, id) },
    }))

  const isPermYorunPanelActive = (panel: 'student' | 'parent') =>
    reads(({ yorun_permissions: rights }) =>
      panel === 'student' ? rights?.student_panel !== false : rights?.parent_panel === true,
    )
  const togglePermYorunPanel = (panel: 'student' | 'parent') =>
    change(({ yorun_permissions: rights }) => ({
      yorun_permissions: { ...rights, [`${panel}_panel`]: !isPermYorunPanelActive(panel) },
    }))

  function getPermTreeUser(): UserAccount | null {
    const wanted = permTreeUserId.value.toLowerCase()
    const list = users.usersList.value
    const isWanted = ({ id, username }: UserAccount) => [id, username].some((name) => name?.toLowerCase() === wanted)
    return list.find(isWanted) ?? list[0] ?? null
  }

  const accountOf = (user: UserAccount) => {
    const username = plainName(user.username || '')
    return {
      id: user.id || `usr_${username}`,
      username,
      display_name: user.display_name || username,
      email: user.email || `${username}@${internalMailDomain}`,
      status: user.status || 'active',
    }
  }

  async function save(account: object, done: string, failed: string) {
    const askedAt = users.moment()
    const reply = await server.post<UserLists>('/api/auth/users/save', account, inTime())
    if (reply.ok) await users.applyUserLists(reply.body, askedAt)
    toast.tellOutcome(reply, done, { otherwise: 'Sunucu hatası', before: failed, unanswered: '⚠️ Hata: ' })
  }

  /** Gives a user a role and all that it allows now. */
  async function assignRoleToUser(roleId: string, chosen = getPermTreeUser()) {
    if (!chosen || !(await learnRights())) return
    const targetUser = users.usersList.value.find(({ id }) => id === chosen.id) ?? chosen
    const definition = roles.getRoleDef(roleId)
    const isMaster = roleId === 'master'
    const role: RoleWord = roleId in yorunWords ? (roleId as RoleWord) : 'user'
    const tovin_modules = isMaster ? [...allModules] : [...(definition.tovin_modules ?? ['chat'])]
    const rights = definition.yorun_permissions
    const news = {
      role,
      project_roles: { ...targetUser.project_roles, yorun: yorunWords[role] },
      allowed_projects: isMaster ? projectIds() : [...(definition.allowed_projects ?? ['tovin'])],
      yorun_permissions: {
        student_panel: rights?.student_panel !== false,
        parent_panel: isMaster || rights?.parent_panel === true,
        allowed_subjects: [...subjectsOf(rights)],
        tovin_modules,
      },
    }
    const avatar = targetUser.avatar || definition.icon || '👤'
    users.usersList.value = users.usersList.value.map((user) =>
      user.id === targetUser.id ? { ...user, ...news } : user,
    )
    await save(
      {
        ...accountOf(targetUser),
        ...news,
        avatar,
        custom_permissions: { tovin_modules, extra_projects: [], denied_projects: [] },
        project_features: definition.project_features ?? {},
      },
      `✅ "${nameOf(targetUser)}" kullanıcısına "${definition.name}" rolü ve yetkileri başarıyla atandı!`,
      '⚠️ Rol atanamadı: ',
    )
  }

  /** Writes a user's own rights out in full. */
  async function savePermTreeForUser() {
    if (!(await learnRights())) return
    const user = getPermTreeUser()
    if (!user) return
    isSavingPermTree.value = true
    const isMaster = user.role === 'master'
    const rights = user.yorun_permissions
    await save(
      {
        ...accountOf(user),
        avatar: user.avatar || '👤',
        role: user.role || 'user',
        allowed_projects: isMaster ? projectIds() : (user.allowed_projects ?? []),
        yorun_permissions: {
          student_panel: rights?.student_panel !== false,
          parent_panel: Boolean(rights?.parent_panel) || isMaster,
          allowed_subjects: [...subjectsOf(rights)],
          tovin_modules: isMaster ? [...allModules] : (rights?.tovin_modules ?? ['chat']),
        },
      },
      `✅ "${nameOf(user)}" hiyerarşik yetki ağacı başarıyla kaydedildi!`,
      '⚠️ Yetkiler kaydedilemedi: ',
    )
    isSavingPermTree.value = false
  }

  return {
    activePermRoleId,
    permTreeUserId,
    isSavingPermTree,
    openUserInPermTree,
    getActivePermRole,
    isPermProjectActive,
    togglePermProject,
    toggleAllProjectsForPermUser,
    isPermModuleActive,
    togglePermModule,
    toggleAllModulesForPermUser,
    isPermYorunSubjectActive,
    togglePermYorunSubject,
    isPermYorunPanelActive,
    togglePermYorunPanel,
    getPermTreeUser,
    assignRoleToUser,
    savePermTreeForUser,
  }
}

/** The tab may have to be fetched first. */
function bringRoleIntoView(role: string, triesLeft = 20) {
  const card = document.getElementById(elementOfRole(role))
  if (card) card.scrollIntoView({ behavior: 'smooth', block: 'center' })
  else if (triesLeft) setTimeout(bringRoleIntoView, 100, role, triesLeft - 1)
}
