import { ref } from 'vue'
import { inTime } from '@/platform/requests/patience'
import type { Workspace } from '@/workspace'
import type { UserLists } from '../contract'
import { createLists } from '../createLists'
import { createRoles } from './createRoles'
import { isMasterRole } from './roleRights'
import type { Role } from './records'

const PROTECTED = 'ℹ️ Ana Yönetici (Admin / Master) sistem tarafından korunur ve yetkileri düzenlenemez.'
const failedSave = { otherwise: 'Sunucu hatası', before: '⚠️ Rol şablonu kaydedilemedi: ', unanswered: '⚠️ Hata: ' }

type Neighbours = Pick<Workspace, 'insideOf' | 'server' | 'toast' | 'users'>

/** What a role is called and what is said about it. Its rights are ticked in its tree. */
export function createRoleEditor(workspace: Neighbours) {
  const { server, toast, users } = workspace
  const roles = workspace.insideOf(createRoles)
  const { learnRights } = workspace.insideOf(createLists)
  const editingRoleId = ref<string | null>(null)
  const editingRoleForm = ref({ name: '', icon: '🛡️', description: '' })
  const isSavingRole = ref(false)

  function startEditRole(role: Role) {
    if (isMasterRole(role)) return toast.showGuideToast(PROTECTED)
    const { name, icon, description } = role
    editingRoleForm.value = { name, icon, description }
    editingRoleId.value = role.id
    roles.expandedRoleTrees[role.id] = true
  }

  const cancelEditRole = () => void (editingRoleId.value = null)

  async function saveRoleDefinition() {
    const id = editingRoleId.value
    const form = editingRoleForm.value
    if (!id || isSavingRole.value || !form.name.trim()) return
    isSavingRole.value = true
    if (await learnRights(failedSave)) await save(id, form)
    isSavingRole.value = false
  }

  async function save(id: string, form: typeof editingRoleForm.value) {
    const { reply, sentAt } = await roles.saves.inTurn(id, async () => {
      // With the ticks of this moment: some may have been set since the form was opened.
      const { allowed_projects, tovin_modules, yorun_permissions, backend_id } = roles.getRoleDef(id)
      const role = { ...form, id: backend_id, allowed_projects, tovin_modules, yorun_permissions, scope: 'system' }
      const moment = users.moment()
      return {
        sentAt: moment,
        reply: await server.post<UserLists>('/api/auth/roles/save', role, inTime()),
      }
    })
    if (reply.ok) {
      roles.applyRoles([{ id, ...form }])
      void users.applyUserLists(reply.body, sentAt)
      if (editingRoleId.value === id) cancelEditRole()
    } else void users.fetchUsersList()
    toast.tellOutcome(reply, `✅ "${form.name}" rolü ve yetki şablonu başarıyla kaydedildi!`, failedSave)
  }

  return {
    editingRoleId,
    editingRoleForm,
    isSavingRole,
    startEditRole,
    cancelEditRole,
    saveRoleDefinition,
  }
}
