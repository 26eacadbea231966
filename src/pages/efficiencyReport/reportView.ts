import type {
  EfficiencyPeriod,
  EfficiencyReport,
  EfficiencySummary,
  EfficiencyTotals,
  ValueFigures,
  ValueMatrix,
} from '@/wire/efficiency'

const required = [
  'rework_rate',
  'fix_rate',
  'feat_rate',
  'venture_share',
  'avg_tool_calls',
  'tasks_per_hour',
  'code_churn',
  'first_pass_success',
] as const

const noWorth: ValueFigures = {
  value_velocity: { early: 0, recent: 0, ratio: 1 },
  total_monthly_hours_saved: 0,
  fte_equivalent: 0,
  total_effective_points: 0,
  total_market_eur: 0,
}

const shownHotspots = 7

/**
 * A report as the page shows it, with everything in its place. Throws where something is missing that has no
 * substitute: half a report would look like a whole one.
 */
export function viewOf(report: EfficiencyReport | null) {
  const summary: Partial<EfficiencySummary> = report?.summary ?? {}
  for (const name of required) if (!summary[name]) throw new Error(`raporda "${name}" eksik`)
  const { totals, period, weekly_series, hotspots, projects_breakdown, weekly_focus, value_matrix } = report!
  const matrix: ValueMatrix = value_matrix ?? {}
  const focus = listOf('weekly_focus', weekly_focus).map((week) => ({
    ...week,
    project_mix: listOf('project_mix', week.project_mix),
    top_topics: listOf('top_topics', week.top_topics),
    deliverables: allWith('title', 'string', listOf('deliverables', week.deliverables)),
  }))
  const weeksOfValue = listOf('weekly_value_series', matrix.weekly_value_series).map((week) => ({
    ...week,
    top_deliverables: listOf('top_deliverables', week.top_deliverables),
  }))
  return {
    summary: summary as EfficiencySummary,
    totals: (totals ?? {}) as Partial<EfficiencyTotals>,
    period: (period ?? {}) as Partial<EfficiencyPeriod>,
    weeks: listOf('weekly_series', weekly_series),
    hotspots: listOf('hotspots', hotspots).slice(0, shownHotspots),
    projects: allWith('net_hours', 'number', listOf('projects_breakdown', projects_breakdown)),
    focus,
    worth: { ...noWorth, ...matrix.summary },
    weeksOfValue,
    ledger: allWith('reuse_multiplier', 'number', listOf('ledger', matrix.ledger)),
  }
}

export type ReportView = ReturnType<typeof viewOf>

function listOf<Item extends object>(name: string, list: Item[] | null | undefined): Item[] {
  const items = list ?? []
  if (Array.isArray(items) && items.every((item) => typeof item === 'object' && item)) return items
  throw new Error(`raporda "${name}" okunamıyor`)
}

function allWith<Item extends object>(name: keyof Item & string, type: 'string' | 'number', items: Item[]): Item[] {
  if (items.every((item) => typeof item[name] === type)) return items
  throw new Error(`raporda "${name}" eksik`)
}
