import { chromium, type Browser } from '@playwright/test'
import { switchLockOff } from '../tests/support/switchLockOff.ts'

export interface Figure {
  what: string
  figure: string
  goal?: string
}

/** A file in this folder exports one as its default: it yields its figures as it finds them. */
export type Measurement = () => AsyncGenerator<Figure>

/** Its pages open without the lock. */
export async function openBrowser(): Promise<Browser> {
  const browser = await chromium.launch({ executablePath: process.env.TOVIN_CHROMIUM })
  const newContext = browser.newContext.bind(browser)
  browser.newContext = async (options) => {
    const context = await newContext(options)
    await context.addInitScript(switchLockOff)
    return context
  }
  return browser
}

export function median(values: number[]): number {
  const sorted = values.toSorted((a, b) => a - b)
  return sorted[Math.floor(sorted.length / 2)] ?? NaN
}

export const inMs = (value: number) => `${value.toFixed(1)} ms`
export const inKb = (bytes: number) => `${(bytes / 1024).toFixed(1)} KB`
