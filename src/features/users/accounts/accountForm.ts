import { ownerAccount } from '@/config/owner'
import { plainName } from '@/text/plainName'
import type { UserAccount } from '../contract'
import { allModules, allSubjects } from '../roles/catalog'
import type { ProjectCatalogEntry, Role } from '../roles/records'
import type { RoleWord } from '../roles/roleNames'

/** An account while it is being written. */
export interface AccountForm {
  isNew: boolean
  /** False while only what anyone may see of the account is known. */
  knowsRights: boolean
  /** The rights as the list has told them last. */
  told?: Partial<AccountForm>
  id: string
  username: string
  display_name: string
  avatar: string
  /** A new one; empty keeps the old. */
  pin: string
  role: RoleWord
  status: string
  allowed_projects: string[]
  tovin_modules: string[]
  yorun_student_panel: boolean
  yorun_parent_panel: boolean
  yorun_allowed_subjects: string[]
}

export const availableUserAvatars = ['👨‍💻', '👑', '👩‍👧', '👧', '👦', '👩‍💻', '🧑‍🏫', '👤']

export const isOwner = ({ id, username }: Pick<UserAccount, 'id' | 'username'>) =>
  id === ownerAccount.id || plainName(username) === ownerAccount.username

/** An account without one is known by its name. */
export const idOf = ({ id, username }: Pick<UserAccount, 'id' | 'username'>) => id || `usr_${plainName(username)}`

const filled = (list: string[] | undefined, otherwise: string[]) => (list?.length ? [...list] : [...otherwise])

export const newAccount = (): AccountForm => ({
  isNew: true,
  knowsRights: true,
  id: '',
  username: '',
  display_name: '',
  avatar: '👤',
  pin: '',
  role: 'user',
  status: 'active',
  allowed_projects: ['tovin', 'yorun'],
  tovin_modules: ['chat'],
  yorun_student_panel: true,
  yorun_parent_panel: false,
  yorun_allowed_subjects: [...allSubjects],
})

export function formOf(user: UserAccount, projects: ProjectCatalogEntry[], knowsRights: boolean): AccountForm {
  const isMaster = user.role === 'master'
  const rights = user.yorun_permissions
  const allowed_projects = isMaster ? projects.map(({ id }) => id) : [...(user.allowed_projects ?? ['yorun'])]
  const ownModules = rights?.tovin_modules ?? (allowed_projects.includes('tovin') ? ['chat'] : [])
  return {
    isNew: false,
    knowsRights,
    id: idOf(user),
    username: user.username || '',
    display_name: user.display_name || user.username || '',
    avatar: user.avatar || (isMaster ? '👨‍💻' : '👤'),
    pin: '',
    role: user.role || 'user',
    status: user.status || 'active',
    allowed_projects,
    tovin_modules: isMaster ? [...allModules] : filled(user.custom_permissions?.tovin_modules, ownModules),
    yorun_student_panel: rights?.student_panel !== false,
    yorun_parent_panel: Boolean(rights?.parent_panel) || isMaster || user.role === 'parent',
    yorun_allowed_subjects: filled(rights?.allowed_subjects, allSubjects),
  }
}

/** What else a role brings along, and the role. */
export function rightsIn(form: AccountForm): Partial<AccountForm> {
  const { role, allowed_projects, tovin_modules } = form
  const { yorun_student_panel, yorun_parent_panel, yorun_allowed_subjects } = form
  const yorun = { yorun_student_panel, yorun_parent_panel, yorun_allowed_subjects }
  return { role, allowed_projects, tovin_modules, ...yorun }
}

/** What a role brings along when it is chosen in the form. */
export function rightsOfRole(role: Role, projects: ProjectCatalogEntry[]): Partial<AccountForm> {
  const isMaster = role.id === 'master'
  const rights = role.yorun_permissions
  return {
    knowsRights: true,
    allowed_projects: isMaster ? projects.map(({ id }) => id) : [...(role.allowed_projects ?? ['tovin'])],
    tovin_modules: isMaster ? [...allModules] : [...(role.tovin_modules ?? ['chat'])],
    yorun_student_panel: isMaster || rights?.student_panel !== false,
    yorun_parent_panel: isMaster || rights?.parent_panel === true,
    yorun_allowed_subjects: isMaster ? [...allSubjects] : filled(rights?.allowed_subjects, allSubjects),
  }
}

export function bodyOf(form: AccountForm, projects: ProjectCatalogEntry[]) {
  const username = plainName(form.username)
  const isMaster = form.role === 'master'
  const tovin_modules = isMaster ? [...allModules] : form.tovin_modules
  return {
    id: idOf(form),
    username,
    display_name: (form.display_name || username).trim(),
    avatar: form.avatar || '👤',
    ...(form.pin.trim() && { pin: form.pin.trim() }),
    role: form.role,
    status: form.status || 'active',
    allowed_projects: isMaster ? projects.map(({ id }) => id) : form.allowed_projects,
    custom_permissions: { tovin_modules, extra_projects: [], denied_projects: [] },
    yorun_permissions: {
      student_panel: form.yorun_student_panel,
      parent_panel: form.yorun_parent_panel || isMaster,
      allowed_subjects: filled(form.yorun_allowed_subjects, allSubjects),
      tovin_modules,
    },
  }
}
