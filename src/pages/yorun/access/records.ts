/** Somebody who may use the learning app. */
export interface UserAccount {
  id: string
  username: string
  display_name: string
  role: string
  avatar: string
  allowed_projects: string[]
  yorun_permissions?: { student_panel?: boolean; parent_panel?: boolean; allowed_subjects?: string[] }
}

export type DeviceAuthStatus = 'checking' | 'register' | 'pending' | 'rejected' | 'approved'

/** Why the access window is open. */
export type AuthModalReason = 'login' | 'switch' | 'parent_upgrade' | 'access_denied'

/** Offered while the server's list is missing, and signed in where it cannot be asked. */
export const DEFAULT_PUBLIC_PROFILES: UserAccount[] = [
  {
    id: 'usr_lomi',
    username: 'lomi',
    display_name: 'Lomi (Λόμι Δ2)',
    role: 'student',
    avatar: '👧',
    allowed_projects: ['yorun'],
    yorun_permissions: { student_panel: true, parent_panel: false },
  },
  {
    id: 'usr_talvia',
    username: 'talvia',
    display_name: 'Talvia (Ebeveyn)',
    role: 'parent',
    avatar: '👩‍👧',
    allowed_projects: ['yorun'],
    yorun_permissions: { student_panel: true, parent_panel: true },
  },
  {
    id: 'usr_orvel',
    username: 'orvel',
    display_name: 'Orvel (Tam Yetkili Yönetici)',
    role: 'master',
    avatar: '👨‍💻',
    allowed_projects: ['*'],
    yorun_permissions: { student_panel: true, parent_panel: true },
  },
]

const OFFLINE_PREFIX = 'offline:'

/** Stands for a sign-in that the server knows nothing of. */
export const offlineToken = (username: string) => OFFLINE_PREFIX + username

/** What the server is told of who asks: nothing, when it has not signed them in. */
export const userHeaders = (token: string): Record<string, string> =>
  token && !token.startsWith(OFFLINE_PREFIX) ? { 'x-user-token': token } : {}

export const mayEnterParentPanel = (user: UserAccount | null) =>
  Boolean(user && (['master', 'parent'].includes(user.role) || user.yorun_permissions?.parent_panel))
