import { metroStationsByProject } from './stationTable'

/** What a project's id may contain, and the venture that it then belongs to. */
const traces: [trace: string, venture: string][] = [
  ['qel', 'qelmarin-fintech'],
  ['pendr', 'pendro'],
  ['tirun', 'tirun'],
  ['kulo', 'kuloterin'],
  ['oterin', 'kuloterin'],
  ['yorun', 'yorun'],
  ['halcova', 'tovin'],
]

/** The venture of a project, by the project's id. The core system stands in for what belongs to none. */
export function resolveVentureKey(id: string | null | undefined): string {
  const text = (id || 'tovin').toLowerCase().trim()
  const found = traces.find(([trace]) => text.includes(trace))
  if (found) return found[1]
  return Object.hasOwn(metroStationsByProject, text) ? text : 'tovin'
}
