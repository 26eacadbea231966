import { installPackages, run } from './prepare.mjs'
import { requireChromium } from './chromium.mjs'

installPackages()
run('npm', ['run', '--silent', 'check'])
run('npx', ['vitest', 'run'])
run('npx', ['vite', 'build', '--logLevel=warn'])
requireChromium()
run('npx', ['playwright', 'test'])
