/** One figure at the beginning of the period and at its end. Percentages go from 0 to 100. */
export interface EarlyRecent {
  early: number
  recent: number
  /** How many times better it has become. */
  ratio: number
}

/** What the delivered systems are worth. */
export interface ValueFigures {
  /** Value points for an hour of work. */
  value_velocity: EarlyRecent
  total_monthly_hours_saved: number
  fte_equivalent: number
  total_effective_points: number
  total_market_eur: number
}

export interface EfficiencySummary extends Partial<ValueFigures> {
  rework_rate: EarlyRecent
  fix_rate: EarlyRecent
  feat_rate: Omit<EarlyRecent, 'ratio'> & { delta_pp: number }
  venture_share: EarlyRecent
  avg_tool_calls: EarlyRecent
  tasks_per_hour: Pick<EarlyRecent, 'recent'>
  /** How often a file was changed again. */
  code_churn: Omit<EarlyRecent, 'ratio'>
  first_pass_success: Omit<EarlyRecent, 'ratio'>
  efficiency_multiplier: number
}

export interface EfficiencyTotals {
  tasks: number
  net_hours: number
  commits: number
  repos_scanned: number
  tokens: number
  active_projects: number
}

export interface EfficiencyPeriod {
  days_active: number
  early_window_label: string
  recent_window_label: string
  start_date: string
  latest_date: string
}

export interface EfficiencyWeek {
  label: string
  tasks: number
  feat_pct: number
  rework_pct: number
  fix_pct: number
  /** Repairs that the workspace itself asked for. */
  tovin_rework: number
  commits: number
  venture_share_pct: number
  venture_tasks: number
  tovin_tasks: number
  venture_build: number
  active_projects: number
  avg_tool_calls: number
  tasks_per_hour: number
  first_pass_pct: number
  median_sec: number
}

export interface ChurnHotspot {
  short_name: string
  project_id: string
  file: string
  early_touches: number
  recent_touches: number
  delta: number
}

export interface ProjectDelivery {
  name: string
  color?: string
  tasks: number
  net_hours: number
  clean_build_count: number
  rework_pct: number
  first_pass_pct: number
  commits: number
  feat_commits: number
  fix_commits: number
  last_active: string
}

export interface WeeklyFocus {
  week_number: number
  date_range: string
  headline: string
  value_per_hour: number
  tasks: number
  net_hours: number
  rework_pct: number
  project_mix: { name: string; pct: number; color: string; tasks: number; net_hours: number }[]
  top_topics: { title: string; tasks: number }[]
  deliverables: { tier: Tier; title: string }[]
}

export type Tier = 'T1' | 'T2' | 'T3' | 'T4'
export type LiveStatus = 'live' | 'staging' | 'draft'

export interface ValueWeek {
  label: string
  tasks: number
  value_per_hour: number
  effective_points: number
  cumulative_points: number
  cumulative_hours_saved: number
  cumulative_market_eur: number
  t4_count: number
  t3_count: number
  top_deliverables: { tier: Tier; title: string; effective_points: number }[]
}

/** A delivered system, weighed by how widely it is used and how far it is live. */
export interface ValueLedgerEntry {
  id: string
  date: string
  title: string
  project_id: string
  evidence?: string
  tier: Tier
  tier_label: string
  reuse_multiplier: number
  live_status?: LiveStatus
  effective_hours_saved: number
  effective_market_eur: number
  effective_points: number
}

/** What is told about a delivery when it is entered. */
export interface NewLedgerEntry {
  title: string
  project_id: string
  tier: Tier
  reuse_multiplier: number
  live_status: LiveStatus
  monthly_hours_saved: number
  est_market_eur: number
  evidence: string
}

export interface ValueMatrix {
  summary?: Partial<ValueFigures> & { tier_counts?: Partial<Record<Tier, number>>; status_counts?: { live?: number } }
  weekly_value_series?: ValueWeek[]
  ledger?: ValueLedgerEntry[]
}

/** How the work with the agents has changed over some weeks. All lists of weeks begin with the oldest. */
export interface EfficiencyReport {
  summary: EfficiencySummary
  totals?: Partial<EfficiencyTotals>
  period?: Partial<EfficiencyPeriod>
  weekly_series?: EfficiencyWeek[]
  hotspots?: ChurnHotspot[]
  projects_breakdown?: ProjectDelivery[]
  weekly_focus?: WeeklyFocus[]
  value_matrix?: ValueMatrix
}
