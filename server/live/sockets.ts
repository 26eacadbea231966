import type { FastifyRequest } from 'fastify'
import type { WebSocket } from 'ws'
import type { ChatEvent } from '../../src/wire/events.ts'
import type { Company } from '../company.ts'

/** What the company's server has nothing to say about, it fills with null. */
export const withNulls = (told: unknown) =>
  JSON.stringify(told, (_name, value: unknown) => (value === undefined ? null : value))

const tooFarBehind = 16 * 1024 * 1024

/**
 * A change is told to everybody but the tab in which it was made: the device's other tabs know nothing of it. Of a
 * program that names no tab, the whole device.
 */
export const askerOf = ({ headers, device }: FastifyRequest) => String(headers['x-tab-id'] ?? device.device_id)

/** The open sockets of the approved devices. A device may have several. */
export function createSockets(company: Pick<Company, 'rights'>) {
  const sockets = new Map<WebSocket, { deviceId: string; tabId?: string }>()
  /** How a test plays a line that is open and yet silent, and reads what the devices say. */
  const line = { isDeaf: false, isMute: false, overhear: (_deviceId: string, _frame: string) => {} }

  function join(socket: WebSocket, deviceId: string, tabId?: string) {
    sockets.set(socket, { deviceId, tabId })
    socket.on('close', () => sockets.delete(socket))
  }

  /** Answers how many sockets the event was meant for. */
  function send(event: ChatEvent, isMeant: (deviceId: string, tabId?: string) => boolean): number {
    const addressees = [...sockets].filter(([, { deviceId, tabId }]) => isMeant(deviceId, tabId))
    if (line.isMute) return addressees.length
    const frame = withNulls(event)
    for (const [socket, { deviceId }] of addressees) {
      const told = company.rights.toldAt(deviceId, event)
      if (!told) continue
      // Whoever reads this slowly comes back and is told the present state.
      if (socket.bufferedAmount > tooFarBehind) socket.terminate()
      else socket.send(told === event ? frame : withNulls(told))
    }
    return addressees.length
  }

  function disconnect(deviceId?: string) {
    for (const [socket, owner] of sockets) if (!deviceId || owner.deviceId === deviceId) socket.terminate()
  }

  function hears(deviceId: string, frame: string): boolean {
    line.overhear(deviceId, frame)
    return !line.isDeaf
  }

  return {
    line,
    join,
    /** How many devices listen now. */
    devices: () => new Set([...sockets.values()].map(({ deviceId }) => deviceId)).size,
    hears,
    disconnect,
    sendToAll: (event: ChatEvent) => send(event, () => true),
    sendTo: (deviceId: string, event: ChatEvent) => send(event, (id) => id === deviceId),
    sendToPerson: (person: string, event: ChatEvent) => send(event, (id) => company.rights.personAt(id) === person),
    sendToOthers: (asker: string, event: ChatEvent) => send(event, (...ids) => !ids.includes(asker)),
  }
}

export type Sockets = ReturnType<typeof createSockets>
