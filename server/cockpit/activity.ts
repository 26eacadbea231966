import type { CockpitDay, CockpitHour, CockpitTelemetry } from '../../src/wire/cockpit.ts'
import { type Calendar, dateOf, dayNameOf, shortDayText } from '../calendar.ts'
import { sum } from '../reports/figures.ts'
import type { Task } from '../reports/work.ts'

const minute = 60
const hour = 60 * minute
const day = 24 * hour

/** "2s 18d", "18 dk"; "0 dk" only for nothing. */
export function workTimeText(seconds: number) {
  const minutes = seconds > 0 ? Math.max(1, Math.round(seconds / minute)) : 0
  return minutes < 60 ? `${minutes} dk` : `${Math.floor(minutes / 60)}s ${minutes % 60}d`
}

/** "31 gün 8 saat", "8 saat 5 dk", "5 dk" */
export function uptimeText(seconds: number) {
  if (seconds >= day) return `${Math.floor(seconds / day)} gün ${Math.floor((seconds % day) / hour)} saat`
  const minutes = `${Math.floor((seconds % hour) / minute)} dk`
  return seconds >= hour ? `${Math.floor(seconds / hour)} saat ${minutes}` : minutes
}

const timeOf = (tasks: Task[]) => Math.round(sum(tasks, ({ seconds }) => seconds))
const tokensOf = (tasks: Task[]) => sum(tasks, ({ tokens }) => tokens)

function hoursOf(tasks: Task[], { hourOf }: Calendar): CockpitHour[] {
  const hours = Array.from({ length: 24 }, (): Task[] => [])
  for (const task of tasks) hours[hourOf(task.at)]!.push(task)
  const most = Math.max(1, ...hours.map(({ length }) => length))
  return hours.map((done, index) => ({
    hour: index,
    label: `${String(index).padStart(2, '0')}:00`,
    prompt_count: done.length,
    intensity: done.length / most,
    is_peak: done.length === most,
    duration_formatted: workTimeText(timeOf(done)),
  }))
}

interface Asked {
  now: number
  days: number
  /** Whose days and hours are meant. */
  calendar: Calendar
  uptime: number
  agents: number
}

/** Counts what the agents did, over the last days and up to now. */
export function telemetryOf(tasks: Task[], { now, days, calendar, uptime, agents }: Asked): CockpitTelemetry {
  const { dayOf } = calendar
  const today = dayOf(now)
  const dated = tasks.map((task) => ({ task, date: dayOf(task.at) }))
  const doneOn = (date: number) => dated.filter((one) => one.date === date).map(({ task }) => task)
  const doneToday = doneOn(today)
  const daily_series = Array.from({ length: days }, (_, index): CockpitDay => {
    const date = today - days + 1 + index
    const done = doneOn(date)
    return {
      date: dateOf(date).toISOString().slice(0, 10),
      label: shortDayText(date),
      day_name: dayNameOf(date),
      is_today: date === today,
      duration_sec: timeOf(done),
      duration_min: Math.round(timeOf(done) / minute),
      duration_formatted: workTimeText(timeOf(done)),
      prompts_count: done.length,
      tokens: tokensOf(done),
    }
  })
  return {
    daily_series,
    max_duration_sec: Math.max(...daily_series.map(({ duration_sec }) => duration_sec!)),
    max_prompts: Math.max(...daily_series.map(({ prompts_count }) => prompts_count!)),
    heatmap_today: hoursOf(doneToday, calendar),
    heatmap_all: hoursOf(tasks, calendar),
    kpis: {
      total_prompts: tasks.length,
      avg_duration_sec: tasks.length ? timeOf(tasks) / tasks.length : 0,
      total_tokens: tokensOf(tasks),
      today_prompts: doneToday.length,
      today_duration_sec: timeOf(doneToday),
      today_duration_formatted: workTimeText(timeOf(doneToday)),
      today_tokens: tokensOf(doneToday),
      uptime_seconds: Math.round(uptime),
      uptime_formatted: uptimeText(uptime),
      active_agents_count: agents,
    },
  }
}
