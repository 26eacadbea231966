import { computed, reactive, ref, watch } from 'vue'
import { inTime } from '@/platform/requests/patience'
import type { Workspace } from '@/workspace'
import type { UserLists } from '../contract'
import { createLists } from '../createLists'
import { createSaves } from '../oneByOne'
import { builtInRoles } from './builtInRoles'
import { builtInProjects } from './catalog'
import { cleared, everything, featureToggled, projectToggled } from './changes'
import { mergeRoles } from './merge'
import { isMasterRole, isRoleProjectEnabled } from './roleRights'
import type { PermissionTree, ProjectCatalogEntry, Role, ServerRole } from './records'

const SAVED_FOR_MS = 1800
const wordsForRoles: Partial<Record<string, number>> = {
  master: 0,
  admin_master: 0,
  parent: 1,
  ebeveyn: 1,
  student: 2,
  öğrenci: 2,
}

export const elementOfRole = (id: string) => `role_tree_node_${id}`

type Neighbours = Pick<Workspace, 'insideOf' | 'server' | 'toast' | 'users'>

/** The roles and what they allow. Each tick is saved at once, and stays as it was set whatever becomes of the save. */
export function createRoles({ insideOf, server, toast, users }: Neighbours) {
  const { areRightsKnown, learnRights } = insideOf(createLists)
  const rolesCatalog = ref<Role[]>(builtInRoles())
  const projectsCatalog = computed<ProjectCatalogEntry[]>(() =>
    users.serverProjects.value.length ? users.serverProjects.value : builtInProjects,
  )
  const expandedRoleTrees = reactive<Record<string, boolean>>({})
  const expandedRoleProjects = reactive<Record<string, boolean>>({})
  const autoSaveStatusText = ref('')
  const saves = createSaves(save, users.moment)
  let statusTimer: ReturnType<typeof setTimeout> | undefined

  watch(
    users.serverRoles,
    (told) => {
      if (told) applyRoles(told.roles, (id) => saves.isNews(id, told.askedAt))
    },
    { immediate: true, flush: 'sync' },
  )

  /** What a role's id or word stands for; the standard user where it stands for nothing. */
  function getRoleDef(roleId?: string): Role {
    const roles = rolesCatalog.value
    const key = String(roleId ?? '')
      .trim()
      .toLowerCase()
    const place = wordsForRoles[key]
    if (place !== undefined) return roles[place]!
    return (key && roles.find(({ id, backend_id }) => id === key || backend_id === key)) || roles[3]!
  }

  function applyRoles(told: ServerRole[], isNews?: (id: string) => boolean) {
    rolesCatalog.value = mergeRoles(rolesCatalog.value, told, isNews)
  }

  function tellStatus(text: string) {
    clearTimeout(statusTimer)
    autoSaveStatusText.value = text
    if (text === 'Kaydedildi ✓') statusTimer = setTimeout(() => (autoSaveStatusText.value = ''), SAVED_FOR_MS)
  }

  async function save(roleId: string, keepalive = false) {
    const role = rolesCatalog.value.find(({ id }) => id === roleId)!
    tellStatus('Kaydediliyor...')
    const askedAt = users.moment()
    const reply = await server.post<UserLists>('/api/auth/roles/save', bodyOf(role), { ...inTime(), keepalive })
    if (!reply.ok) {
      tellStatus('Hata!')
      if (reply.status === 0) console.warn('Role auto-save error:', 'yanıt gelmedi')
      toast.tellOutcome(reply, '', {
        otherwise: 'Sunucu hatası',
        before: '⚠️ Yetki kaydedilemedi: ',
        unanswered: '⚠️ Hata: ',
      })
      return
    }
    tellStatus('Kaydedildi ✓')
    const isNews = (id: string) => saves.isNews(id, askedAt, id === roleId)
    if (Array.isArray(reply.body?.roles)) applyRoles(reply.body.roles, isNews)
    void users.applyUserLists(reply.body, askedAt)
  }

  /** Lays the news over a role, and saves it. Answers what they have replaced. */
  function change(role: Role, news: PermissionTree): PermissionTree | undefined {
    if (!areRightsKnown.value) return void showRights()
    rolesCatalog.value = rolesCatalog.value.map((one) => (one.id === role.id ? { ...one, ...news } : one))
    void saves.changed(role.id)
    return Object.fromEntries(Object.keys(news).map((key) => [key, role[key as keyof PermissionTree]]))
  }

  /** Until the server has told the roles, a tick is one on a guess: the truth may want the opposite. */
  async function showRights() {
    if (await learnRights()) toast.showGuideToast('ℹ️ Yetkiler şimdi okundu. Lütfen seçiminizi yineleyin.')
  }

  function toggleRoleProjectSmart(role: Role, projectId: string) {
    if (!isMasterRole(role)) return change(role, projectToggled(role, projectId))
    toast.showGuideToast('ℹ️ Ana Yönetici (Admin) rolü tüm yetkilere tam erişime sahiptir.')
  }

  function toggleRoleFeature(role: Role, projectId: string, featureId: string) {
    if (isMasterRole(role))
      return toast.showGuideToast('ℹ️ Ana Yönetici (Admin) rolü tüm alt özelliklere tam yetkilidir.')
    if (!isRoleProjectEnabled(role, projectId))
      return toast.showGuideToast('⚠️ Önce bu uygulamanın erişim iznini açmalısınız.')
    change(role, featureToggled(role, projectId, featureId))
  }

  function toggleAllRoleFeatures(role: Role, grantAll = true) {
    if (!isMasterRole(role)) change(role, grantAll ? everything(projectsCatalog.value) : cleared())
  }

  return {
    rolesCatalog,
    projectsCatalog,
    getRoleDef,
    expandedRoleTrees,
    expandedRoleProjects,
    autoSaveStatusText,
    toggleRoleProjectSmart,
    toggleRoleFeature,
    toggleAllRoleFeatures,
    change,
    applyRoles,
    saves,
  }
}

const bodyOf = (role: Role) => ({
  id: role.backend_id || role.id,
  name: role.name,
  icon: role.icon || '🛡️',
  description: role.description || '',
  allowed_projects: role.allowed_projects ?? [],
  tovin_modules: role.tovin_modules ?? [],
  yorun_permissions: role.yorun_permissions ?? {},
  project_features: role.project_features ?? {},
  scope: 'system',
})
