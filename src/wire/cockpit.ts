export interface CockpitDay {
  date: string
  label: string
  day_name: string
  is_today?: boolean
  duration_sec?: number
  duration_min?: number
  duration_formatted: string
  prompts_count?: number
  tokens?: number
}

export interface CockpitHour {
  /** 0 to 23. */
  hour: number
  /** "07:00" */
  label: string
  prompt_count?: number
  /** 0 to 1. */
  intensity: number
  is_peak?: boolean
  /** "0 dk" for nothing. */
  duration_formatted: string
}

export interface CockpitKpis {
  total_prompts: number
  avg_duration_sec: number
  total_tokens: number
  today_prompts: number
  today_duration_sec: number
  today_duration_formatted: string
  today_tokens: number
  uptime_seconds: number
  uptime_formatted: string
  active_agents_count: number
}

/** How the agents work, counted from the prompts that they have answered. */
export interface CockpitTelemetry {
  /** Oldest first. */
  daily_series: CockpitDay[]
  max_duration_sec?: number
  max_prompts?: number
  heatmap_today?: CockpitHour[]
  heatmap_all?: CockpitHour[]
  kpis?: Partial<CockpitKpis>
}

export type ReminderCategory = 'bill' | 'payment' | 'tax' | 'ops' | 'meeting' | 'general'
export type ReminderPriority = 'urgent' | 'high' | 'normal' | 'low'

/** What is told about a reminder when it is made. */
export interface NewReminder {
  title: string
  category: ReminderCategory
  priority: ReminderPriority
  /** A day, as YYYY-MM-DD. */
  due_at: string | null
  amount: number | null
  currency: string
  reference_code: string
  details: string
  project_id: string
  source: string
}

export interface CockpitReminder extends Omit<NewReminder, 'category' | 'priority'> {
  id: string | number
  category: ReminderCategory | (string & {})
  priority: ReminderPriority | (string & {})
  /** Whatever is not "completed" is still to be done. */
  status: 'active' | 'completed' | (string & {})
}

/** How the server itself does; the first three in percent. */
export interface SystemTelemetry {
  cpu: number
  memory: number
  health_score: number
  active_devices?: number
}
