import { buildPages, installPackages, run } from './prepare.mjs'

installPackages()
buildPages()
// Linux would keep what the server needs for a moment when many ask at once: large pieces go back as soon as they are free.
process.env.MALLOC_MMAP_THRESHOLD_ ??= '131072'
run('npx', ['tsx', 'server/main.ts'])
