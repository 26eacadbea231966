import { builtInRoles } from '../../src/features/users/roles/builtInRoles.ts'
import type { ServerRole } from '../../src/features/users/roles/records.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'

/** Sets of rights with a name. */
export function createRoles({ records }: Pick<Company, 'records'>) {
  const roles = records.shelf<ServerRole>('roles')

  function plantFirst() {
    if (roles.list().length) return
    for (const { backend_id: id, badge: _badge, ...role } of builtInRoles()) roles.put(id, { ...role, id })
  }

  /** Answers what it was before, and what it is now. */
  function save(form: ServerRole): [before: ServerRole, now: ServerRole] {
    const before = roles.get(form.id)
    if (!before) throw new Refusal(404, 'Böyle bir rol yok.')
    if (form.id === 'admin_master') throw new Refusal(403, 'Ana yönetici rolü değiştirilemez.')
    const role = { ...before, ...form }
    roles.put(role.id, role)
    return [before, role]
  }

  return { plantFirst, list: roles.list, save }
}

export type Roles = ReturnType<typeof createRoles>
