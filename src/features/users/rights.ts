import type { UserAccount } from './contract'

/** Everything that the main application lets an account use. */
const tovinModules = ['chat', 'duvivoz', 'terminal', 'connections_skills', 'admin_panel']

/** Whose sign-in opens what administers this workspace. */
export const isAdministrator = ({ role }: UserAccount) => role === 'master' || role === 'parent'

/** The modules of the main application that an account may use. */
export function getUserTovinModules(user?: UserAccount | null): string[] {
  if (!user) return []
  if (user.role === 'master') return tovinModules
  const own = user.yorun_permissions?.tovin_modules
  if (Array.isArray(own)) return own
  return user.allowed_projects?.includes('tovin') ? ['chat'] : []
}
