import { cpus, freemem, loadavg, totalmem } from 'node:os'
import type { SystemTelemetry } from '../../src/wire/cockpit.ts'

/** A machine is well as long as it has room left. */
export function machineHealth(): SystemTelemetry {
  const cpu = Math.min(100, Math.round((100 * loadavg()[0]!) / cpus().length))
  const memory = Math.round(100 * (1 - freemem() / totalmem()))
  return { cpu, memory, health_score: 100 - Math.max(0, cpu - 70) - Math.max(0, memory - 80) }
}
