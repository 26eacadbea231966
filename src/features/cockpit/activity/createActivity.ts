import { computed, ref } from 'vue'
import type { CockpitKpis, CockpitTelemetry } from '@/wire/cockpit'
import type { Workspace } from '@/workspace'
import { createWholeReading } from '../wholeReading'
import { figure } from './numbers'

/** The first of those that have the most; none of an empty list. */
function greatest<Item>(items: Item[], of: (item: Item) => number | undefined): Item | undefined {
  const most = Math.max(...items.map((item) => of(item) ?? 0))
  return items.find((item) => (of(item) ?? 0) === most)
}

/** How the agents worked in the last days, and at which hours. */
export function createActivity({ server }: Pick<Workspace, 'server'>) {
  const { answer, hasFailed, isReading, read } = createWholeReading<[], CockpitTelemetry>(
    server,
    () => '/api/telemetry/cockpit?days=14',
    ({ daily_series }) => Array.isArray(daily_series),
    'Cockpit telemetry fetch error:',
  )
  const kpis = computed((): Partial<CockpitKpis> => answer.value?.kpis ?? {})
  /** What the server has told, or a dash until it has told anything. */
  const told = (value: string | number) => (answer.value ? figure(value) : '—')

  const dailySeries = computed(() => answer.value?.daily_series ?? [])
  const peakDurationDay = computed(() => greatest(dailySeries.value, (day) => day.duration_sec))
  const maxDailyDurationSec = computed(() => peakDurationDay.value?.duration_sec || 1)
  const maxDailyPrompts = computed(() => Math.max(...dailySeries.value.map((day) => day.prompts_count ?? 0), 0) || 1)

  /** The place of the day under the pointer, in either chart. */
  const hoveredChartPlace = ref<number | null>(null)
  const hoveredChartDay = computed(() => dailySeries.value[hoveredChartPlace.value ?? -1])

  const activeHeatmapMode = ref<'today' | 'all'>('today')
  const activeHeatmapData = computed(() => {
    const { heatmap_today, heatmap_all } = answer.value ?? {}
    return (activeHeatmapMode.value === 'today' ? heatmap_today : heatmap_all) ?? []
  })
  const activeHeatmapPeak = computed(() => greatest(activeHeatmapData.value, (hour) => hour.prompt_count))
  const activeHeatmapTotalPrompts = computed(() =>
    activeHeatmapData.value.reduce((total, { prompt_count = 0 }) => total + prompt_count, 0),
  )
  const activeHeatmapActiveHoursCount = computed(
    () => activeHeatmapData.value.filter(({ prompt_count }) => prompt_count).length,
  )

  return {
    kpis,
    isCockpitLoading: isReading,
    isTold: computed(() => answer.value !== null),
    /** The newest question has found no answer: what stands may be old. */
    hasMissedActivity: hasFailed,
    told,
    readActivity: read,
    dailySeries,
    peakDurationDay,
    maxDailyDurationSec,
    maxDailyPrompts,
    hoveredChartPlace,
    hoveredChartDay,
    activeHeatmapMode,
    activeHeatmapData,
    activeHeatmapPeak,
    activeHeatmapTotalPrompts,
    activeHeatmapActiveHoursCount,
  }
}
