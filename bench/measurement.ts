import { chromium, type Browser } from '@playwright/test'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findChromium } from '../scripts/chromium.mjs'
import type { Settings } from '../server/settings.ts'
import { startServer } from '../tests/support/startServer.ts'
import { switchLockOff } from '../tests/support/switchLockOff.ts'

export interface Figure {
  what: string
  figure: string
  goal?: string
}

/** How often something is done for a figure; where it is only tried whether it can be measured, once. */
export type Often = (times: number) => number

/** A file in this folder exports one as its default: it yields its figures as it finds them. */
export type Measurement = (often: Often) => AsyncGenerator<Figure>

const opened: { close(): Promise<unknown> }[] = []

/** For what a measurement needs until its end. */
export function keep<Thing extends (typeof opened)[0]>(thing: Thing): Thing {
  opened.push(thing)
  return thing
}

/** Ends all that a measurement has opened, however far it came. */
export const closeAll = () => Promise.all(opened.splice(0).map((thing) => thing.close()))

export async function openFolder(): Promise<string> {
  const folder = await mkdtemp(join(tmpdir(), 'tovin-bench-'))
  keep({ close: () => rm(folder, { recursive: true }) })
  return folder
}

export const openServer = async (settings?: Partial<Settings>) => keep(await startServer(settings))

/** Its pages open without the lock. */
export async function openBrowser(): Promise<Browser> {
  const browser = keep(await chromium.launch({ executablePath: findChromium() }))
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
