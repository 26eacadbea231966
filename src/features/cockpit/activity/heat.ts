export type Heat = 'silent' | 'low' | 'medium' | 'high' | 'peak'

/** How an hour looks on the heat map. */
export function getHeatmapColorClass(intensity: number, count: number | undefined): Heat {
  if (!count) return 'silent'
  if (intensity < 0.25) return 'low'
  if (intensity < 0.55) return 'medium'
  return intensity < 0.85 ? 'high' : 'peak'
}
