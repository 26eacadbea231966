import type { UserAccount } from '../contract'

export type RoleWord = NonNullable<UserAccount['role']>

/** By what the learning app calls its parents and pupils. */
export const yorunWords: Record<RoleWord, string> = { master: '', parent: 'ebeveyn', student: 'öğrenci', user: '' }

/** The role whose rights an account has. The learning app's word outweighs the account's own, but never a master's. */
export function getUserEffectiveRole(user?: Pick<UserAccount, 'role' | 'project_roles'> | null): RoleWord {
  const role = String(user?.role ?? '').toLowerCase()
  const yorunWord = user?.project_roles?.yorun
  if (role === 'master' || role === 'admin_master') return 'master'
  if (yorunWord === 'ebeveyn' || role === 'parent') return 'parent'
  return yorunWord === 'öğrenci' || role === 'student' ? 'student' : 'user'
}

const labels: Partial<Record<string, string>> = {
  master: '👑 Ana Yönetici (Admin)',
  parent: '👨‍👧 Ebeveyn / Alt Yönetici',
  student: '🎒 Öğrenci',
}

export const getRoleLabel = (role?: string) => labels[role ?? ''] ?? '👤 Kullanıcı'
