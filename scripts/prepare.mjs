import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, statSync, writeFileSync, readdirSync } from 'node:fs'
import { join } from 'node:path'

// What the other commands share. It runs before anything is installed, so it uses nothing but Node.

/** Runs a command in the foreground; a failure ends this process with the same status. */
export function run(command, args) {
  const { status, error } = spawnSync(command, args, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (error) console.error(`${command}: ${error.message}`)
  if (status !== 0) process.exit(status ?? 1)
}

/** Installs the packages when they are missing or the lock file names others than those installed. */
export function installPackages() {
  const lock = readFileSync('package-lock.json', 'utf8')
  const mark = 'node_modules/.installed-lock'
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return
  run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
  writeFileSync(mark, lock)
}

/** Builds the pages unless the last build is newer than everything it is made of. */
export function buildPages() {
  const built = existsSync('dist/version.json') ? statSync('dist/version.json').mtimeMs : 0
  const sources = ['src', 'pages', 'public', 'scripts', 'vite.config.ts', 'package-lock.json']
  if (Math.max(...sources.map(newest)) < built) return
  run('npx', ['vite', 'build', '--logLevel=warn'])
}

function newest(path) {
  const { mtimeMs } = statSync(path)
  if (!statSync(path).isDirectory()) return mtimeMs
  return Math.max(mtimeMs, ...readdirSync(path).map((name) => newest(join(path, name))))
}
