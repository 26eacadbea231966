const units = ['B', 'KB', 'MB', 'GB']

/** "1.5 KB": the largest fitting unit, with one decimal at most. */
export function formatFileSize(bytes: number | null | undefined): string {
  if (!bytes || bytes < 0) return '0 B'
  const unit = Math.min(Math.floor(Math.log2(bytes) / 10), units.length - 1)
  return `${Number((bytes / 1024 ** unit).toFixed(1))} ${units[unit]}`
}
