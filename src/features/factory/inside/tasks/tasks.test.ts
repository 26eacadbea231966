/*
 * Tests the rules for progress and for changes by hand on tasks from the real seed. The expected
 * figures therefore depend on how the first department is built: a task added there changes the
 * percentages and the groups that the filters leave.
 */
import { expect, it } from 'vitest'
import { tasksOf } from '@/text/factory/line'
import { getInitialDepartments } from '../seed/departments/departments'
import { complete, toggleDone, toggleSubstep } from './changes'
import { filterGroups, getDeptProgress, overallProgressOf, shortTitleOf } from './progress'

it('counts what is done, in whole percent', () => {
  const departments = getInitialDepartments()
  const [first] = departments
  tasksOf(first!).slice(0, 3).forEach(complete)
  // Three of seven tasks are 42.86 percent, rounded to 43. Over eight departments, seven of them
  // at 0, that makes 5.375, rounded to 5.
  expect([getDeptProgress(first!), overallProgressOf(departments)]).toEqual([43, 5])
  // Without tasks the result is 0 and not the NaN of a division by zero.
  expect(getDeptProgress({ ...first!, groups: [] })).toBe(0)
  expect(filterGroups(first!.groups, 'done').map(({ id, tasks }) => [id, tasks.length])).toEqual([['g-1a', 3]])
  // All three tasks of g-1a are done, so the group itself disappears.
  expect(filterGroups(first!.groups, 'pending').map(({ id }) => id)).toEqual(['g-1b', 'g-1c'])
})

// The first title loses its part in brackets, then what follows the "&"; the second has only the
// "&" to be cut at.
it.each([
  ['[TDD Adım 1 - RED] Kabul Testleri & Sözleşmeler', 'Kabul Testleri'],
  ['Fikir Doğrulama & Çözüm-Pazar Uyumu', 'Fikir Doğrulama'],
])('shortens "%s"', (title, short) => {
  expect(shortTitleOf({ title } as never)).toBe(short)
})

// One task goes through all the steps, so each expectation builds on the state before it.
it('keeps a task, its gate and its substeps in step', () => {
  const task = tasksOf(getInitialDepartments()[0]!)[1]!
  const [one, other] = task.substeps!
  const state = () => [task.status, task.approvalGate!.status, one!.status, other!.status].join(' ')
  toggleSubstep(one!, task)
  expect(state()).toBe('pending pending done pending')
  toggleSubstep(other!, task)
  expect(state()).toBe('done approved done done')
  toggleSubstep(one!, task)
  // Taking one substep back reopens the task and its gate but leaves the other substep done.
  expect(state()).toBe('pending pending pending done')
  toggleDone(task)
  expect(state()).toBe('done approved done done')
  toggleDone(task)
  expect(state()).toBe('pending pending pending pending')
  // Both substeps are pending here. One goes on and off again without completing the set, so a
  // status other than done must stay untouched.
  task.status = 'running'
  toggleSubstep(one!, task)
  toggleSubstep(one!, task)
  expect(task.status).toBe('running')
})
