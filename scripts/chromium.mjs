import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
/** It draws the same pages with half the work, but has no windows, and so shows no notices. */
const withoutWindows = 'chromium-headless-shell'

/** The machine's own browser: the one that `TOVIN_CHROMIUM` names, else the best one on the path. */
export const findChromium = () => find(withoutWindows, ...names)

/** The same for who needs what a desktop has, too. */
export const findWholeChromium = () => find(...names)

function find(...wanted) {
  if (process.env.TOVIN_CHROMIUM) return process.env.TOVIN_CHROMIUM
  const folders = (process.env.PATH ?? '').split(delimiter)
  return wanted.flatMap((name) => folders.map((folder) => join(folder, name))).find((file) => existsSync(file))
}

/**
 * Installs Chromium where the system's packages can be had, with and without windows, so that each machine tests in the
 * same one; otherwise says what to do and ends the process.
 */
export function requireChromium() {
  if (find(withoutWindows) && findWholeChromium()) return
  const mayInstall = process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0
  if (mayInstall) {
    console.log('Installing Chromium for the browser tests …')
    const apt = (...args) => spawnSync('apt-get', args, { stdio: ['ignore', 'ignore', 'inherit'] })
    apt('update')
    apt('install', '-y', 'chromium', 'fonts-noto-color-emoji')
    // Older systems have none.
    apt('install', '-y', withoutWindows)
  }
  if (findWholeChromium()) return
  console.error(
    'The browser tests need Chromium. Install it (for example: sudo apt-get install chromium) or set TOVIN_CHROMIUM to its path.',
  )
  process.exit(1)
}
