import type { Role, ServerRole } from './records'

const isRecord = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Lays what the server says over the roles that stand. What it leaves out keeps its value; what is new comes last. */
export function mergeRoles(roles: Role[], told: ServerRole[], isNews = (_id: string) => true): Role[] {
  const merged = [...roles]
  for (const server of told) {
    const key = String(server.id ?? '')
      .trim()
      .toLowerCase()
    const id = key === 'admin_master' ? 'master' : key
    const place = merged.findIndex((role) => role.id === id || role.backend_id === key)
    if (place < 0) merged.push(newRole(key, server))
    else if (isNews(merged[place]!.id)) merged[place] = { ...merged[place]!, ...saidBy(server) }
  }
  return merged
}

function saidBy(server: ServerRole): Partial<Role> {
  const { name, icon, description, allowed_projects, tovin_modules, yorun_permissions, project_features } = server
  return {
    ...(name && { name }),
    ...(icon && { icon }),
    ...(description && { description }),
    ...(Array.isArray(allowed_projects) && { allowed_projects: [...allowed_projects] }),
    ...(Array.isArray(tovin_modules) && { tovin_modules: [...tovin_modules] }),
    ...(isRecord(yorun_permissions) && { yorun_permissions: { ...yorun_permissions } }),
    ...(isRecord(project_features) && { project_features: { ...project_features } }),
    ...(server.is_system !== undefined && { is_system: server.is_system }),
  }
}

const newRole = (key: string, server: ServerRole): Role => ({
  name: key,
  icon: '🛡️',
  badge: 'Özel Rol',
  description: '',
  allowed_projects: ['tovin'],
  tovin_modules: ['chat'],
  yorun_permissions: {},
  project_features: {},
  ...saidBy(server),
  id: key,
  backend_id: key,
  is_system: false,
})
