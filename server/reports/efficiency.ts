import type {
  ChurnHotspot,
  EfficiencyReport,
  EfficiencySummary,
  EfficiencyWeek,
  ProjectDelivery,
  ValueFigures,
  ValueMatrix,
  WeeklyFocus,
} from '../../src/wire/efficiency.ts'
import { dayOf, shortDayText } from '../calendar.ts'
import { falling, inTenths, median, part, percent, rising, sum } from './figures.ts'
import { type Delivery, entryOf, pointsOf, worthOf } from './ledger.ts'
import { bothEnds, endOf, labelOf, rangeOf, startOf, together, type Week } from './weeks.ts'
import type { Aim, Commit, Task } from './work.ts'

/** How the report calls a project and draws it. */
export type Naming = (projectId: string) => { name: string; color: string }

/** The workspace's own project: work on it is what all others live on, and no output yet. */
const ownProject = 'tovin'

const hoursOf = (tasks: Task[]) => sum(tasks, ({ seconds }) => seconds) / 3600
const toolCallsOf = (tasks: Task[]) => sum(tasks, ({ tool_calls }) => tool_calls)
const isVenture = ({ project_id }: Task) => project_id !== ownProject
const asksFor = (aim: Aim) => (task: Task) => task.aim === aim
const shareOf = (tasks: Task[], isMeant: (task: Task) => boolean) => percent(tasks.filter(isMeant).length, tasks.length)

/** Less than an hour of work counts as one: otherwise the first delivery would look like a wonder. */
const valuePerHour = (deliveries: Delivery[], tasks: Task[]) =>
  inTenths(sum(deliveries, pointsOf) / Math.max(1, hoursOf(tasks)))

function groupBy<Item>(items: Item[], keyOf: (item: Item) => string) {
  const groups = new Map<string, Item[]>()
  for (const item of items) {
    const group = groups.get(keyOf(item))
    if (group) group.push(item)
    else groups.set(keyOf(item), [item])
  }
  return [...groups].toSorted(([, one], [, other]) => other.length - one.length)
}

const byProject = <Item extends { project_id: string }>(items: Item[]) => groupBy(items, ({ project_id }) => project_id)

/** The tasks after which nobody had to ask for the same again. */
function successesAmong(tasks: Task[]) {
  const threads = groupBy(tasks, ({ project_id, topic }) => `${project_id}/${topic}`)
  return sum(threads, ([, thread]) => {
    const inOrder = thread.toSorted((one, other) => one.at - other.at)
    return inOrder.filter((_, index) => inOrder[index + 1]?.aim !== 'redo').length
  })
}
const firstPassOf = (tasks: Task[]) => percent(successesAmong(tasks), tasks.length)

function figuresOf(tasks: Task[]) {
  return {
    feat_pct: shareOf(tasks, asksFor('new')),
    rework_pct: shareOf(tasks, asksFor('redo')),
    fix_pct: shareOf(tasks, asksFor('fix')),
    venture_share_pct: shareOf(tasks, isVenture),
    avg_tool_calls: inTenths(part(toolCallsOf(tasks), tasks.length)),
    tasks_per_hour: inTenths(part(tasks.length, hoursOf(tasks))),
    first_pass_pct: firstPassOf(tasks),
  }
}

function summaryOf(weeks: Week[]): EfficiencySummary {
  const ends = bothEnds(weeks)
  const [early, recent] = [figuresOf(ends.early.tasks), figuresOf(ends.recent.tasks)]
  const improvements = {
    rework_rate: falling(early.rework_pct, recent.rework_pct),
    fix_rate: falling(early.fix_pct, recent.fix_pct),
    venture_share: rising(early.venture_share_pct, recent.venture_share_pct),
    avg_tool_calls: falling(early.avg_tool_calls, recent.avg_tool_calls),
  }
  const pace = rising(early.tasks_per_hour, recent.tasks_per_hour)
  const ratios = [...Object.values(improvements), pace].map(({ ratio }) => ratio)
  return {
    ...improvements,
    feat_rate: {
      early: early.feat_pct,
      recent: recent.feat_pct,
      delta_pp: inTenths(recent.feat_pct - early.feat_pct),
    },
    tasks_per_hour: { recent: recent.tasks_per_hour },
    code_churn: { early: churnOf(ends.early.commits), recent: churnOf(ends.recent.commits) },
    first_pass_success: { early: early.first_pass_pct, recent: recent.first_pass_pct },
    efficiency_multiplier: inTenths(ratios.reduce((product, ratio) => product * ratio) ** (1 / ratios.length)),
  }
}

const filesOf = (commits: Commit[]) =>
  commits.flatMap(({ project_id, files }) => files.map((file) => ({ project_id, file })))

function churnOf(commits: Commit[]) {
  const touches = filesOf(commits)
  return inTenths(part(touches.length, groupBy(touches, ({ project_id, file }) => `${project_id}/${file}`).length))
}

function hotspotsOf(weeks: Week[]): ChurnHotspot[] {
  const { early, recent } = bothEnds(weeks)
  const all = groupBy(filesOf(together(weeks).commits), ({ project_id, file }) => `${project_id}/${file}`)
  return all.slice(0, 10).map(([, [touch]]) => {
    const { project_id, file } = touch!
    const touchesIn = (commits: Commit[]) =>
      filesOf(commits).filter((other) => other.project_id === project_id && other.file === file).length
    const [early_touches, recent_touches] = [touchesIn(early.commits), touchesIn(recent.commits)]
    const short_name = file.split('/').at(-1)!
    return { short_name, project_id, file, early_touches, recent_touches, delta: recent_touches - early_touches }
  })
}

function weekOf(week: Week): EfficiencyWeek {
  const { tasks, commits } = week
  const ventures = tasks.filter(isVenture)
  const isRepair = (task: Task) => !isVenture(task) && (task.aim === 'redo' || task.aim === 'fix')
  return {
    label: labelOf(week),
    tasks: tasks.length,
    ...figuresOf(tasks),
    tovin_rework: tasks.filter(isRepair).length,
    commits: commits.length,
    venture_tasks: ventures.length,
    tovin_tasks: tasks.length - ventures.length,
    venture_build: ventures.filter(asksFor('new')).length,
    active_projects: byProject(tasks).length,
    median_sec: Math.round(median(tasks.map(({ seconds }) => seconds))),
  }
}

function focusOf(week: Week, naming: Naming): WeeklyFocus {
  const { tasks } = week
  const topics = groupBy(tasks, ({ topic }) => topic)
  const deliveries = week.deliveries.toSorted((one, other) => pointsOf(other) - pointsOf(one))
  const mix = byProject(tasks).map(([id, own]) => ({
    ...naming(id),
    pct: percent(own.length, tasks.length),
    tasks: own.length,
    net_hours: inTenths(hoursOf(own)),
  }))
  const subject = deliveries[0]?.title ?? topics[0]?.[0]
  return {
    week_number: week.number,
    date_range: rangeOf(week),
    headline: mix[0] ? `${mix[0].name} öne çıktı: ${subject}` : 'Sakin bir hafta',
    value_per_hour: valuePerHour(week.deliveries, tasks),
    tasks: tasks.length,
    net_hours: inTenths(hoursOf(tasks)),
    rework_pct: shareOf(tasks, asksFor('redo')),
    project_mix: mix,
    top_topics: topics.slice(0, 6).map(([title, own]) => ({ title, tasks: own.length })),
    deliverables: deliveries.map(({ tier, title }) => ({ tier, title })),
  }
}

function inventoryOf({ tasks, commits }: { tasks: Task[]; commits: Commit[] }, naming: Naming): ProjectDelivery[] {
  return byProject(tasks).map(([id, own]) => {
    const committed = commits.filter(({ project_id }) => project_id === id)
    const feat_commits = committed.filter(({ aim }) => aim === 'new').length
    return {
      ...naming(id),
      tasks: own.length,
      net_hours: inTenths(hoursOf(own)),
      clean_build_count: own.filter(asksFor('new')).length,
      rework_pct: shareOf(own, asksFor('redo')),
      first_pass_pct: firstPassOf(own),
      commits: committed.length,
      feat_commits,
      fix_commits: committed.length - feat_commits,
      last_active: shortDayText(dayOf(Math.max(...own.map(({ at }) => at)))),
    }
  })
}

function valuesOf(weeks: Week[], deliveries: Delivery[]): { figures: ValueFigures; matrix: ValueMatrix } {
  const { early, recent } = bothEnds(weeks)
  const velocity = rising(valuePerHour(early.deliveries, early.tasks), valuePerHour(recent.deliveries, recent.tasks))
  const figures = { value_velocity: velocity, ...worthOf(deliveries) }
  const countOf = (isMeant: (delivery: Delivery) => boolean) => deliveries.filter(isMeant).length
  const matrix: ValueMatrix = {
    summary: {
      ...figures,
      tier_counts: {
        T4: countOf(({ tier }) => tier === 'T4'),
        T3: countOf(({ tier }) => tier === 'T3'),
        T2: countOf(({ tier }) => tier === 'T2'),
      },
      status_counts: { live: countOf(({ live_status }) => live_status === 'live') },
    },
    weekly_value_series: weeks.map((week) => {
      const worth = worthOf(deliveries.filter(({ day }) => day <= week.lastDay))
      const countOfTier = (tier: string) => week.deliveries.filter((one) => one.tier === tier).length
      return {
        label: labelOf(week),
        tasks: week.tasks.length,
        value_per_hour: valuePerHour(week.deliveries, week.tasks),
        effective_points: inTenths(sum(week.deliveries, pointsOf)),
        cumulative_points: worth.total_effective_points,
        cumulative_hours_saved: worth.total_monthly_hours_saved,
        cumulative_market_eur: worth.total_market_eur,
        t4_count: countOfTier('T4'),
        t3_count: countOfTier('T3'),
        top_deliverables: week.deliveries
          .toSorted((one, other) => pointsOf(other) - pointsOf(one))
          .map((one) => ({ tier: one.tier, title: one.title, effective_points: inTenths(pointsOf(one)) })),
      }
    }),
    ledger: deliveries.toSorted((one, other) => other.day - one.day).map(entryOf),
  }
  return { figures, matrix }
}

/** Everything in the report is counted here, from the work of some weeks and from what was delivered. */
export function reportOn(weeks: Week[], deliveries: Delivery[], naming: Naming): EfficiencyReport {
  const all = together(weeks)
  const { length } = bothEnds(weeks)
  const { figures, matrix } = valuesOf(weeks, deliveries)
  return {
    summary: { ...summaryOf(weeks), ...figures },
    totals: {
      tasks: all.tasks.length,
      net_hours: inTenths(hoursOf(all.tasks)),
      commits: all.commits.length,
      repos_scanned: byProject(all.commits).length,
      tokens: sum(all.tasks, ({ tokens }) => tokens),
      active_projects: byProject(all.tasks).length,
    },
    period: {
      days_active: 7 * weeks.length,
      early_window_label: `İlk ${length} Hafta`,
      recent_window_label: `Son ${length} Hafta`,
      start_date: startOf(weeks),
      latest_date: endOf(weeks),
    },
    weekly_series: weeks.map(weekOf),
    hotspots: hotspotsOf(weeks),
    projects_breakdown: inventoryOf(all, naming),
    weekly_focus: weeks.map((week) => focusOf(week, naming)),
    value_matrix: matrix,
  }
}
