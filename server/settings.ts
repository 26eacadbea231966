import { randomInt } from 'node:crypto'

export interface Settings {
  port: number
  host: string
  /** Folder of the records. */
  data: string
  /** Folder of the built pages. */
  pages: string
  /** The first device that asks an empty server is let in and becomes the master device. */
  admitFirst: boolean
  /** Tests may steer this server: see control/routes.ts. */
  control: boolean
  /** Begin with sample conversations. */
  seed: boolean
  /** How fast the scripted agent works: 1 is a natural pace, 0 holds it still. */
  agentSpeed: number
  heartbeatSeconds: number
  /** With what the first users sign in until they have set PINs of their own: by user name. */
  pins: Record<string, string>
}

export const defaults: Settings = {
  port: 8137,
  host: '0.0.0.0',
  data: 'data',
  pages: 'dist',
  admitFirst: true,
  control: false,
  seed: false,
  agentSpeed: 1,
  heartbeatSeconds: 5,
  pins: {},
}

/** Reads the settings from environment variables; what is missing or empty keeps its default. */
export function settingsFrom(environment: NodeJS.ProcessEnv): Settings {
  const text = (name: string, fallback: string) => environment[name] || fallback
  const yes = (name: string, fallback: boolean) =>
    environment[name] ? !/^(0|off|false|no)$/i.test(environment[name]) : fallback
  const number = (name: string, fallback: number, highest = Infinity) => {
    const value = environment[name] ? Number(environment[name]) : fallback
    if (value >= 0 && value <= highest) return value
    throw new Error(`${name} must be a number from 0${highest < Infinity ? ` to ${highest}` : ''}.`)
  }
  return {
    port: number('TOVIN_PORT', defaults.port, 65535),
    host: text('TOVIN_HOST', defaults.host),
    data: text('TOVIN_DATA', defaults.data),
    pages: text('TOVIN_DIST', defaults.pages),
    admitFirst: yes('TOVIN_ADMIT_FIRST', defaults.admitFirst),
    control: yes('TOVIN_CONTROL', defaults.control),
    seed: yes('TOVIN_SEED', defaults.seed),
    agentSpeed: number('TOVIN_AGENT_SPEED', defaults.agentSpeed),
    heartbeatSeconds: number('TOVIN_HEARTBEAT_SECONDS', defaults.heartbeatSeconds),
    pins: pinsFrom(text('TOVIN_YORUN_PINS', ''), text('TOVIN_OWNER_PIN', '')),
  }
}

/** "lomi=1234,talvia=5678". Whoever is missing gets a new PIN at each start, so that nobody is shut out. */
function pinsFrom(list: string, ownerPin: string): Record<string, string> {
  const madeUp = ['lomi', 'talvia', 'orvel'].map((name) => [name, String(randomInt(1000, 10_000))])
  const given = list.split(',').flatMap((one) => (one.includes('=') ? [one.trim().split('=')] : []))
  return Object.fromEntries([...madeUp, ...given, ...(ownerPin ? [['orvel', ownerPin]] : [])])
}
