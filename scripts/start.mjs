import { buildPages, installPackages, run } from './prepare.mjs'

installPackages()
buildPages()
run('npx', ['tsx', 'server/main.ts'])
