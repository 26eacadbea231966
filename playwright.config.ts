import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/chromium.mjs'

export default defineConfig({
  testDir: 'tests/browser',
  outputDir: 'test-results',
  fullyParallel: true,
  workers: process.env.CI ? 4 : undefined,
  // On a busy machine a sound test may fail once. The run's last lines name those that were repeated.
  retries: 1,
  // How long to wait before giving up. A passing test never waits so long, also on a busy machine.
  timeout: 120_000,
  expect: { timeout: 20_000 },
  reporter: [[process.env.CI ? 'line' : 'list'], ['./tests/support/repeatedTests.ts']],
  use: {
    viewport: { width: 390, height: 844 },
    locale: 'tr-TR',
    timezoneId: 'Europe/Istanbul',
    // Where the system names no language, as in a bare container, a saved file would lose its name.
    launchOptions: { executablePath: findChromium(), env: { ...process.env, LC_ALL: 'C.UTF-8' } },
    // It costs a tenth of the time, and its pictures a third. `npx playwright test --trace on` shows what a test does.
    trace: { mode: 'on-first-retry', screenshots: false },
  },
})
