import type { UserAccount } from '../../src/features/users/contract.ts'
import { getUserTovinModules } from '../../src/features/users/rights.ts'
import { builtInRoles } from '../../src/features/users/roles/builtInRoles.ts'
import { getUserEffectiveRole, yorunWords } from '../../src/features/users/roles/roleNames.ts'
import type { PermissionTree, ServerRole } from '../../src/features/users/roles/records.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import firstAccounts from './firstAccounts.json' with { type: 'json' }
import { followed } from './followed.ts'

type StoredAccount = Omit<UserAccount, 'pin' | 'token'> & { pin_hash?: string }
export type AccountForm = Omit<UserAccount, 'pin' | 'token' | 'id'> & { id?: string }

const owner = 'usr_orvel'
const mask = '••••••••'

export const mayUse = (account: UserAccount, project: string) =>
  account.role === 'master' || ['*', project].some((id) => account.allowed_projects?.includes(id))

const cleanName = ({ username }: AccountForm) => username.trim().toLowerCase()

export const mayAdminister = (account: UserAccount) => getUserTovinModules(account).includes('admin_panel')

/** Who may sign in, and for what. */
export function createAccounts({ records, settings }: Pick<Company, 'records' | 'settings'>) {
  const accounts = records.shelf<StoredAccount>('accounts')
  const former = records.shelf<{ id: string }>('former_accounts')

  function plantFirst() {
    if (accounts.list().length) return
    for (const account of firstAccounts as StoredAccount[])
      accounts.put(account.id, { ...rightsOf(account), ...account })
  }

  /** As everybody may see it: of the PIN only that there is one. */
  function shown({ pin_hash, ...account }: StoredAccount): UserAccount {
    return pin_hash || settings.pins[account.username] ? { ...account, pin: mask } : account
  }

  const named = (username: string) => accounts.list().find((account) => account.username === username)

  /**
   * Which account a form is about: whoever checks a right and whoever saves must mean the same one. Whoever gets the name
   * of one who has left is somebody else, and nothing that is stored for that one is his.
   */
  function idOf(form: AccountForm): string {
    const first = form.id || `usr_${cleanName(form)}`
    let id = first
    for (let number = 2; former.get(id); number++) id = `${first}_${number}`
    return id
  }

  /** What is left out keeps its value. */
  function save(form: AccountForm, pin_hash?: string): UserAccount {
    const username = cleanName(form)
    const id = idOf(form)
    const holder = named(username)
    if (!username) throw new Refusal(400, 'Kullanıcı adı boş bırakılamaz.')
    if (holder && holder.id !== id) throw new Refusal(409, `"${username}" kullanıcı adı zaten alınmış.`)
    const before = accounts.get(id)
    const account: StoredAccount = { status: 'active', ...before, ...form, id, username, ...(pin_hash && { pin_hash }) }
    // Otherwise the learning app's old word would outweigh the new role.
    if (before && before.role !== account.role && !form.project_roles)
      account.project_roles = { ...before.project_roles, yorun: yorunWords[account.role ?? 'user'] }
    if (id === owner) Object.assign(account, { username: 'orvel', role: 'master' })
    accounts.put(id, account)
    return shown(account)
  }

  function remove(id: string) {
    if (id === owner) throw new Refusal(403, 'Ana yönetici hesabı silinemez.')
    if (!accounts.get(id)) throw new Refusal(404, 'Böyle bir kullanıcı yok.')
    accounts.remove(id)
    former.put(id, { id })
  }

  /** Changes for everybody who holds the role what has changed in it. What somebody alone was given stays. */
  function applyRole(before: ServerRole, role: ServerRole) {
    for (const account of accounts.list())
      if (getUserEffectiveRole(account) === role.id)
        accounts.put(account.id, { ...account, ...rightsFrom(followed(rightsIn(account), before, role)) })
  }

  function firstPins() {
    const isOpened = ([name]: [string, string]) => accounts.list().some((one) => one.username === name && !one.pin_hash)
    return Object.fromEntries(Object.entries(settings.pins).filter(isOpened))
  }

  return {
    plantFirst,
    firstPins,
    list: () => accounts.list().map(shown),
    get(id: string) {
      const account = accounts.get(id)
      return account && shown(account)
    },
    /** With the hash of the PIN that the user has set, if there is one. */
    forSignIn(username: string) {
      const account = named(username)
      return account && { account: shown(account), pinHash: account.pin_hash }
    },
    idOf,
    save,
    remove,
    applyRole,
  }
}

/** The rights of an account, as a role would say them. */
function rightsIn({ allowed_projects, yorun_permissions, project_features }: StoredAccount): PermissionTree {
  const { tovin_modules, ...rights } = yorun_permissions ?? {}
  return { allowed_projects, tovin_modules, yorun_permissions: rights, project_features }
}

function rightsFrom({ allowed_projects, tovin_modules, yorun_permissions, project_features }: PermissionTree) {
  return {
    allowed_projects,
    yorun_permissions: { ...yorun_permissions, tovin_modules },
    custom_permissions: { tovin_modules, extra_projects: [], denied_projects: [] },
    ...(project_features && { project_features }),
  }
}

const rightsOf = (account: StoredAccount) =>
  rightsFrom(builtInRoles().find(({ id }) => id === getUserEffectiveRole(account))!)

export type Accounts = ReturnType<typeof createAccounts>
