import { allModules, allSubjects, getProjectFeatures } from './catalog.ts'
import { isRoleProjectFullyEnabled } from './roleRights.ts'
import type { PermissionTree, ProjectCatalogEntry, Role } from './records'

// Each answers what is to be laid over the role.

export const toggled = (list: string[], id: string) =>
  list.includes(id) ? list.filter((one) => one !== id) : [...list, id]

const isOther = (projectId: string) => projectId !== 'tovin' && projectId !== 'yorun'
const featuresOf = (projectId: string) => getProjectFeatures(projectId).map(({ id }) => id)

/** All features of a project, or none. */
function wholeProject(role: Role, projectId: string, isOn: boolean): PermissionTree {
  if (projectId === 'tovin') return { tovin_modules: isOn ? [...allModules] : [] }
  if (projectId === 'yorun')
    return {
      yorun_permissions: {
        ...role.yorun_permissions,
        student_panel: isOn,
        parent_panel: isOn,
        allowed_subjects: isOn ? [...allSubjects] : [],
      },
    }
  return { project_features: { ...role.project_features, [projectId]: isOn ? featuresOf(projectId) : [] } }
}

/** Fills a project that lacks anything, and empties only a full one. */
export function projectToggled(role: Role, projectId: string): PermissionTree {
  const isOn = !isRoleProjectFullyEnabled(role, projectId)
  const others = (role.allowed_projects ?? ['tovin']).filter((id) => id !== projectId)
  const isListed = role.allowed_projects?.includes(projectId)
  const allowed_projects = isOn ? (isListed ? role.allowed_projects : [...others, projectId]) : others
  return { allowed_projects, ...wholeProject(role, projectId, isOn) }
}

export function featureToggled(role: Role, projectId: string, featureId: string): PermissionTree {
  if (projectId === 'tovin') return { tovin_modules: toggled(role.tovin_modules ?? ['chat'], featureId) }
  if (isOther(projectId)) {
    // Without an entry all are on, so that the first tap turns one off.
    const features = role.project_features?.[projectId] ?? featuresOf(projectId)
    return { project_features: { ...role.project_features, [projectId]: toggled(features, featureId) } }
  }
  const rights = role.yorun_permissions ?? {}
  if (featureId === 'student_panel')
    return { yorun_permissions: { ...rights, student_panel: rights.student_panel === false } }
  if (featureId === 'parent_panel') return { yorun_permissions: { ...rights, parent_panel: !rights.parent_panel } }
  return { yorun_permissions: { ...rights, allowed_subjects: toggled(rights.allowed_subjects ?? [], featureId) } }
}

/** Leaves the chat of the main application. */
export const cleared = (): PermissionTree => ({
  allowed_projects: ['tovin'],
  tovin_modules: ['chat'],
  yorun_permissions: { student_panel: false, parent_panel: false, allowed_subjects: [] },
  project_features: {},
})

export const everything = (projects: ProjectCatalogEntry[]): PermissionTree => ({
  allowed_projects: projects.map(({ id }) => id),
  tovin_modules: [...allModules],
  yorun_permissions: { student_panel: true, parent_panel: true, allowed_subjects: [...allSubjects] },
  project_features: Object.fromEntries(projects.filter(({ id }) => isOther(id)).map(({ id }) => [id, featuresOf(id)])),
})
