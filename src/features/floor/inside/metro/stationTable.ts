/*
 * Turns the written seeds of the ventures into the stations that the map shows, once, when the
 * module loads. Each venture is split into its lines, and each line is walked in order while
 * counters give out numbers, ids and places. What does not depend on the place, such as texts,
 * avatar and workflow titles, is then merged in from the seed. The order of the seeds therefore
 * decides ids, statuses and coordinates alike.
 */
import { avatars, type PersonaName } from '../seed/avatars'
import { dulmo } from '../seed/stations/dulmo'
import { kuloterin } from '../seed/stations/kuloterin'
import { pendro } from '../seed/stations/pendro'
import { qelmarinFintech } from '../seed/stations/qelmarinFintech'
import { tirun } from '../seed/stations/tirun'
import { tovin } from '../seed/stations/tovin'
import { workflowTitles } from '../seed/stations/workflowTitles'
import type { LineSeed, MetroLine, MetroStation, StationSeed, StationStatus, VentureSeed } from './station'

/**
 * These constants must stand above the table, which already reads them while the module loads. The
 * number is that of the line's first switch: M2 begins with K2.
 */
const lines = {
  M1: { name: 'Genesis (Sıfırdan Ürüne)', number: 1, y: 130, start: 140, gap: 200 },
  M2: { name: 'Ops (Canlı Operasyon & Düzen)', number: 2, y: 280, start: 140, gap: 200 },
  M3: { name: 'Growth (Büyüme & Satış)', number: 3, y: 430, start: 120, gap: 170 },
}

const statusTexts = { completed: 'Tamamlandı (✓)', in_progress: 'Yürütülüyor (⚡)', planned: 'Planlandı (⏳)' }

/** The stations of each venture, by its key. */
export const metroStationsByProject: Record<string, MetroStation[]> = {
  dulmo: stationsOf(dulmo),
  tovin: stationsOf(tovin),
  'qelmarin-fintech': stationsOf(qelmarinFintech),
  pendro: stationsOf(pendro),
  tirun: stationsOf(tirun),
  kuloterin: stationsOf(kuloterin),
}

function stationsOf(venture: VentureSeed): MetroStation[] {
  return Object.entries(venture).flatMap(([line, seed]) => layLine(line as MetroLine, seed))
}

/** Sets the stations side by side. A second switch in a row stands halfway to the next place, above the line. */
function layLine(line: MetroLine, { lineName, at = Infinity, stations }: LineSeed): MetroStation[] {
  const { name, number: firstSwitch, y, start, gap } = lines[line]
  const common = { line, lineName: lineName ?? name }
  let places = 0
  let regular = 0
  let switches = 0
  return stations.map((seed) => {
    if (seed.decision === undefined) {
      const number = ++regular
      // With at = 3, stations 1 and 2 are completed, 3 is in progress and 4 is planned. Without
      // it, Infinity leaves them all completed.
      const status = number < at ? 'completed' : number === at ? 'in_progress' : 'planned'
      const place = { name: `${number}. ${seed.title}`, x: start + gap * places++, y }
      return { id: `${line}-${number}`, ...common, ...place, ...describe(seed, status) }
    }
    // The count runs over the whole line. A raised switch uses up no place: on M1 after three
    // places it stands at 140 + 200 × 2.5 = 640, y 90, and the next station still gets 740.
    const isRaised = switches > 0
    const id = `${line}-K${firstSwitch + switches++}`
    const place = isRaised ? { x: start + gap * (places - 0.5), y: y - 40 } : { x: start + gap * places++, y }
    return { id, ...common, name: `Makas: ${seed.decision}`, ...place, ...describe(seed, 'completed') }
  })
}

function describe(seed: StationSeed, status: StationStatus) {
  // The names taken out here stay out of the sections, so title, decision and opensAsJob do not
  // reach the station.
  const { title: _title, decision, opensAsJob, agent, dept, workflows, authority, steps, ...sections } = seed
  const lead = agent.split(' & ')[0] as PersonaName
  return {
    ...(decision !== undefined && !opensAsJob && { isSwitch: true as const }),
    status,
    statusText: authority.startsWith('Kör Nokta Makası') ? 'Makas Açık (✓)' : statusTexts[status],
    agent,
    avatar: avatars[lead],
    dept,
    workflow: workflows.map((number) => `WF-${number} ${workflowTitles[number]}`).join(' & '),
    authority,
    ...sections,
    steps: steps.map((step, index) => `${index + 1}. ${step}`),
  }
}
