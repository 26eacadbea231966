import { expect, it } from 'vitest'
import type { UserAccount } from './contract'
import { getUserTovinModules } from './rights'

it.each<[string, Partial<UserAccount>, boolean]>([
  ['the master', { role: 'master', yorun_permissions: { tovin_modules: [] } }, true],
  ['whom the list names', { role: 'student', yorun_permissions: { tovin_modules: ['duvivoz'] } }, true],
  ['whom the list leaves out', { role: 'user', yorun_permissions: { tovin_modules: ['chat'] } }, false],
  ['who has no list, only the project', { role: 'parent', allowed_projects: ['tovin'] }, false],
])('tells who may use the lab: %s', (_who, account, mayUse) => {
  const modules = getUserTovinModules({ id: 'x', username: 'x', ...account })
  expect(modules.includes('duvivoz')).toBe(mayUse)
})
