/*
 * Carries a role's change over to one account's rights by walking three trees side by side: the
 * account's own, the role before and the role after.
 */
import type { PermissionTree } from '../../src/features/users/roles/records.ts'

/** Takes over what has come and gone between two states of a role, lists and records at any depth. */
export const followed = (own: PermissionTree, before: PermissionTree, after: PermissionTree) =>
  follow(own, before, after) as PermissionTree

function follow(own: unknown, before: unknown, after: unknown): unknown {
  // Where the role has not changed, the account's own deviation stays.
  if (JSON.stringify(before) === JSON.stringify(after)) return own
  if (Array.isArray(own) && Array.isArray(before) && Array.isArray(after)) {
    // Own [a, x], before [a, b], after [b, c] gives [x, c]: a goes, x stays, c comes, and b, which
    // the account lacked, is not given back.
    const kept = own.filter((one) => after.includes(one) || !before.includes(one))
    return [...kept, ...after.filter((one) => !before.includes(one) && !kept.includes(one))]
  }
  // A changed plain value, or one whose kind differs, is taken from the role.
  if (!isRecord(own) || !isRecord(before) || !isRecord(after)) return after
  const names = new Set([own, before, after].flatMap(Object.keys))
  return Object.fromEntries([...names].map((name) => [name, follow(own[name], before[name], after[name])]))
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
