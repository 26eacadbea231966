import { installPackages, run } from './prepare.mjs'
import { requireChromium } from './chromium.mjs'

// `npm run bench` measures everything, `npm run bench -- startUp` what is named; `-- --once` only tries whether it can.
installPackages()
run('npx', ['vite', 'build', '--logLevel=warn'])
requireChromium()
run('npx', ['tsx', 'bench/run.ts', ...process.argv.slice(2)])
