import type { Tone } from '@/ui/tones'

export function healthTone(score: number | undefined): Tone {
  if (score === undefined) return 'grey'
  if (score >= 90) return 'green'
  return score >= 70 ? 'amber' : 'rose'
}

export function cpuColor(load: number | undefined): string {
  const value = load ?? 0
  if (value < 50) return '#10b981'
  return value < 80 ? '#f59e0b' : '#f43f5e'
}

const circumference = 2 * Math.PI * 40

/** How much of a ring of radius 40 stays empty. */
export const ringOffset = (percent: number | undefined) =>
  circumference * (1 - Math.min(100, Math.max(0, percent ?? 0)) / 100)
