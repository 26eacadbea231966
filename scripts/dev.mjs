import { spawn } from 'node:child_process'
import { installPackages } from './prepare.mjs'

// The pages with instant reload, beside the server that they talk to. Either one's end is the other's.
installPackages()
const { createServer } = await import('vite')
const pages = await createServer({ server: { host: true } })
await pages.listen()
pages.printUrls()

const server = spawn(
  process.execPath,
  ['node_modules/tsx/dist/cli.mjs', 'watch', '--clear-screen=false', 'server/main.ts'],
  {
    stdio: ['inherit', 'pipe', 'inherit'],
  },
)
// It names its own address, where the pages are old or missing.
const address = pages.resolvedUrls.local[0].replace(/\/$/, '')
server.stdout.on('data', (words) => process.stdout.write(String(words).replace(/http:\/\/localhost:\d+/g, address)))
server.on('exit', async () => {
  await pages.close()
  process.exit()
})
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill())
