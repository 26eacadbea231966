import { dayOf, dayText, shortDayText } from '../calendar.ts'
import type { Delivery } from './ledger.ts'
import type { Commit, Task, Work } from './work.ts'

export interface Week extends Work {
  number: number
  firstDay: number
  lastDay: number
  deliveries: Delivery[]
}

const longestReport = 8

/** The last weeks up to today, oldest first, beginning with the one in which work began. */
export function weeksOf({ tasks, commits }: Work, deliveries: Delivery[], now: number): Week[] {
  const today = dayOf(now)
  const dated = <Item extends { at: number }>(items: Item[]) => items.map((item) => ({ item, day: dayOf(item.at) }))
  const [datedTasks, datedCommits] = [dated<Task>(tasks), dated<Commit>(commits)]
  const firstDay = Math.min(...datedTasks.map(({ day }) => day))
  const count = Math.min(longestReport, Math.ceil((today - firstDay + 1) / 7))
  if (!(count > 0)) return []
  return Array.from({ length: count }, (_, index) => {
    const lastDay = today - 7 * (count - 1 - index)
    const isIn = ({ day }: { day: number }) => day > lastDay - 7 && day <= lastDay
    const within = <Item>(items: { item: Item; day: number }[]) => items.filter(isIn).map(({ item }) => item)
    return {
      number: index + 1,
      firstDay: lastDay - 6,
      lastDay,
      tasks: within(datedTasks),
      commits: within(datedCommits),
      deliveries: deliveries.filter(isIn),
    }
  })
}

export function together(weeks: Week[]): Work & Pick<Week, 'deliveries'> {
  return {
    tasks: weeks.flatMap((week) => week.tasks),
    commits: weeks.flatMap((week) => week.commits),
    deliveries: weeks.flatMap((week) => week.deliveries),
  }
}

/** The first and the last quarter of the weeks, which the report compares. */
export function bothEnds(weeks: Week[]) {
  const length = Math.max(1, Math.round(weeks.length / 4))
  return { length, early: together(weeks.slice(0, length)), recent: together(weeks.slice(-length)) }
}

export const labelOf = ({ firstDay }: Week) => shortDayText(firstDay)
export const rangeOf = ({ firstDay, lastDay }: Week) => `${shortDayText(firstDay)} – ${shortDayText(lastDay)}`
export const startOf = (weeks: Week[]) => (weeks[0] ? dayText(weeks[0].firstDay) : '')
export const endOf = (weeks: Week[]) => (weeks[0] ? dayText(weeks.at(-1)!.lastDay) : '')
