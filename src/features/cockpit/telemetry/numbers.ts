/** "984.2M", "1.5k", "999" */
export function formatCompactNumber(num: unknown): string {
  const value = Number(num)
  if (!value) return '0'
  if (value >= 1e9) return `${(value / 1e9).toFixed(1)}B`
  if (value >= 1e6) return `${(value / 1e6).toFixed(1)}M`
  return value >= 1e3 ? `${(value / 1e3).toFixed(1)}k` : value.toLocaleString()
}

/** As the device writes numbers; dots for what is not known yet. */
export const grouped = (value: number | undefined) => value?.toLocaleString() || '...'
