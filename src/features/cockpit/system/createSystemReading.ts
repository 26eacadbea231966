import type { SystemTelemetry } from '@/wire/cockpit'
import type { Workspace } from '@/workspace'

/** Asks how the server does. What it says counts whatever the status, as long as it knows its own load. */
export function createSystemReading({ server }: Pick<Workspace, 'server'>) {
  async function askSystem() {
    const reply = await server.get<SystemTelemetry>('/api/telemetry/system')
    const isTold = typeof reply.body === 'object' && reply.body !== null && 'cpu' in reply.body
    return { ...reply, ok: true, body: isTold ? reply.body : null }
  }
  return { askSystem }
}
