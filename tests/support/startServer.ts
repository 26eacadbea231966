import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createServer } from '../../server/app.ts'
import { defaults, type Settings } from '../../server/settings.ts'

/** With what the owner signs in. */
export const ownerPin = '1234'

/**
 * A whole server on a free port, which it keeps when it is restarted, with a data folder that goes when it is closed.
 * The agent works at once, and the control is on.
 */
export async function startServer(settings: Partial<Settings> = {}) {
  const data = await mkdtemp(join(tmpdir(), 'tovin-'))
  const server = { url: 'http://127.0.0.1:0', data, restart, close }
  let port = 0
  let app = await start()

  async function start() {
    const own = { host: '127.0.0.1', data, control: true, agentSpeed: 1000, pins: { orvel: ownerPin } }
    const started = await createServer({ ...defaults, ...own, ...settings })
    server.url = await started.listen({ host: '127.0.0.1', port })
    port = Number(new URL(server.url).port)
    return started
  }

  /** The same records at the same address, as after a real restart: the pages that are open find the server again. */
  async function restart() {
    await app.close()
    app = await start()
  }

  async function close() {
    await app.close()
    await rm(data, { recursive: true })
  }

  return server
}

export type TestServer = Awaited<ReturnType<typeof startServer>>
