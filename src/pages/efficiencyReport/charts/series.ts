import type { EfficiencyWeek } from '@/wire/efficiency'
import type { ReportView } from '../reportView'

/** A line of a chart. A dashed one has no area below it. */
export interface ChartSeries<Week> {
  of: (week: Week) => number
  label: string
  color: string
  suffix: string
  isDashed?: boolean
}

export type ValueWeekView = ReportView['weeksOfValue'][number]

export const green = '#10b981'
export const sky = '#38bdf8'
export const amber = '#f59e0b'
export const rose = '#f43f5e'

const inTenths = (value: number) => Math.round(value * 10) / 10

export const velocity: ChartSeries<ValueWeekView>[] = [
  { of: (week) => week.value_per_hour, label: 'Değer Hızı (puan/saat)', color: green, suffix: ' p/sa' },
  {
    of: (week) => inTenths(week.effective_points / 10),
    label: 'Haftalık Değer (÷10)',
    color: sky,
    suffix: ' (×10p)',
    isDashed: true,
  },
]

export const capital: ChartSeries<ValueWeekView>[] = [
  { of: (week) => week.cumulative_hours_saved, label: 'Kurtarılan Mesai', color: sky, suffix: ' sa/ay' },
  {
    of: (week) => inTenths(week.cumulative_points / 5),
    label: 'Sistem Sermayesi (÷5)',
    color: green,
    suffix: ' (×5p)',
    isDashed: true,
  },
]

export const scissor: ChartSeries<EfficiencyWeek>[] = [
  { of: (week) => week.feat_pct, label: 'Yeni Değer (feat)', color: green, suffix: '%' },
  { of: (week) => week.rework_pct, label: 'Tekrar/Düzeltme', color: amber, suffix: '%' },
  { of: (week) => week.fix_pct, label: 'Hata Yaması (fix)', color: rose, suffix: '%', isDashed: true },
]

export const precision: ChartSeries<EfficiencyWeek>[] = [
  { of: (week) => week.avg_tool_calls, label: 'Araç Çağrısı / Görev', color: amber, suffix: ' çağrı' },
  { of: (week) => week.tasks_per_hour, label: 'Görev / Saat', color: sky, suffix: ' /sa' },
]
