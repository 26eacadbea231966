import { tasksOf } from '@/text/factory/line'
import type { FactoryDepartment, FactoryTask, FactoryTaskGroup } from '@/wire/factory'

export type TreeFilter = 'all' | 'done' | 'pending'

export const isDone = ({ status }: { status: string }) => status === 'done'

export function getDeptProgress(department: FactoryDepartment): number {
  const tasks = tasksOf(department)
  return tasks.length ? Math.round((100 * tasks.filter(isDone).length) / tasks.length) : 0
}

export const overallProgressOf = (departments: FactoryDepartment[]) =>
  Math.round(departments.reduce((sum, one) => sum + getDeptProgress(one), 0) / (departments.length || 1))

/** Two words that name a task where there is no room for its title. */
export const shortTitleOf = ({ title }: FactoryTask) =>
  title
    .replace(/^\[[^\]]*\]\s*/, '')
    .split('&')[0]!
    .trim()
    .split(/\s+/)
    .slice(0, 2)
    .join(' ')

/** The groups with the tasks that the filter leaves, and without those that it empties. */
export function filterGroups(groups: FactoryTaskGroup[], filter: TreeFilter): FactoryTaskGroup[] {
  if (filter === 'all') return groups
  return groups
    .map((group) => ({ ...group, tasks: group.tasks.filter((task) => isDone(task) === (filter === 'done')) }))
    .filter(({ tasks }) => tasks.length)
}
