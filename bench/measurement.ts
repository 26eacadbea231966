import { chromium, type Browser } from '@playwright/test'

export interface Figure {
  what: string
  figure: string
  goal?: string
}

/** A file in this folder exports one as its default: it yields its figures as it finds them. */
export type Measurement = () => AsyncGenerator<Figure>

export const openBrowser = (): Promise<Browser> => chromium.launch({ executablePath: process.env.TOVIN_CHROMIUM })

export function median(values: number[]): number {
  const sorted = values.toSorted((a, b) => a - b)
  return sorted[Math.floor(sorted.length / 2)] ?? NaN
}

export const inMs = (value: number) => `${value.toFixed(1)} ms`
export const inKb = (bytes: number) => `${(bytes / 1024).toFixed(1)} KB`
