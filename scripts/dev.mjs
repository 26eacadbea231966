import { spawn } from 'node:child_process'
import { installPackages } from './prepare.mjs'

// The pages with instant reload, beside the server that they talk to. Either one's end is the other's.
installPackages()
const children = [
  spawn('npx', ['tsx', 'watch', '--clear-screen=false', 'server/main.ts'], { stdio: 'inherit' }),
  spawn('npx', ['vite', '--host'], { stdio: 'inherit' }),
]
const stop = () => children.forEach((child) => child.kill())
children.forEach((child) => child.on('exit', stop))
process.on('SIGINT', stop)
process.on('SIGTERM', stop)
