import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

/** The machine's own browser: the one that `TOVIN_CHROMIUM` names, else the first on the path. */
export function findChromium() {
  if (process.env.TOVIN_CHROMIUM) return process.env.TOVIN_CHROMIUM
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders.flatMap((folder) => names.map((name) => join(folder, name))).find((file) => existsSync(file))
}

/** Installs Chromium where the system's packages can be had; otherwise says what to do and ends the process. */
export function requireChromium() {
  const found = findChromium()
  if (found) return found
  const mayInstall = process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0
  if (mayInstall) {
    console.log('Installing Chromium for the browser tests …')
    const apt = (...args) => spawnSync('apt-get', args, { stdio: ['ignore', 'ignore', 'inherit'] })
    apt('update')
    apt('install', '-y', 'chromium', 'fonts-noto-color-emoji')
  }
  const installed = findChromium()
  if (installed) return installed
  console.error(
    'The browser tests need Chromium. Install it (for example: sudo apt-get install chromium) or set TOVIN_CHROMIUM to its path.',
  )
  process.exit(1)
}
