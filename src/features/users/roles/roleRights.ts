import { getProjectFeatures } from './catalog.ts'
import type { PermissionTree, ProjectCatalogEntry, Role } from './records'

export const isMasterRole = ({ id, backend_id }: Pick<Role, 'id' | 'backend_id'>) =>
  id === 'master' || backend_id === 'admin_master'

const holds = (list: string[] | undefined, id: string) => Boolean(list?.includes('*') || list?.includes(id))

export const isRoleProjectEnabled = (role: Role, projectId: string) =>
  isMasterRole(role) || holds(role.allowed_projects, projectId)

function allows({ tovin_modules, yorun_permissions, project_features }: PermissionTree, projectId: string, id: string) {
  if (projectId === 'tovin') return holds(tovin_modules, id)
  if (projectId !== 'yorun') return project_features?.[projectId]?.includes(id) ?? true
  if (id === 'student_panel') return yorun_permissions?.student_panel !== false
  if (id === 'parent_panel') return yorun_permissions?.parent_panel === true
  return holds(yorun_permissions?.allowed_subjects, id)
}

export const isRoleFeatureEnabled = (role: Role, projectId: string, featureId: string) =>
  isMasterRole(role) || (isRoleProjectEnabled(role, projectId) && allows(role, projectId, featureId))

export const getProjectActiveFeaturesCount = (role: Role, projectId: string) =>
  getProjectFeatures(projectId).filter(({ id }) => isRoleFeatureEnabled(role, projectId, id)).length

export const getRoleActiveFeaturesCount = (role: Role, projects: ProjectCatalogEntry[]) =>
  projects.reduce((sum, { id }) => sum + getProjectActiveFeaturesCount(role, id), 0)

export const isRoleProjectFullyEnabled = (role: Role, projectId: string) =>
  getProjectActiveFeaturesCount(role, projectId) === getProjectFeatures(projectId).length

export const isRoleProjectPartiallyEnabled = (role: Role, projectId: string) =>
  getProjectActiveFeaturesCount(role, projectId) > 0 && !isRoleProjectFullyEnabled(role, projectId)
