/*
 * Checks the finished station table, into which the seeds of the ventures are laid out when the
 * module loads. The tests read only the result: ids, the order of statuses, coordinates, switches
 * and text fields. Most go over the whole table, while the coordinates are checked on tovin alone.
 */
import { expect, it } from 'vitest'
import { metroStationsByProject as table } from './stationTable'

const stations = Object.values(table).flat()

it('holds the stations of six ventures, each under an id of its own', () => {
  const ventures = ['dulmo', 'tovin', 'qelmarin-fintech', 'pendro', 'tirun', 'kuloterin']
  expect(Object.keys(table)).toEqual(expect.arrayContaining(ventures))
  // Ids such as M1-1 can repeat from venture to venture, so they are compared list by list.
  for (const list of Object.values(table)) expect(new Set(list.map(({ id }) => id)).size).toBe(list.length)
})

it('completes a line up to the station that is in progress', () => {
  const order = ['completed', 'in_progress', 'planned']
  for (const [venture, list] of Object.entries(table))
    for (const line of ['M1', 'M2', 'M3']) {
      // Switches are left out by their name, which begins with no number. They are completed even
      // behind a planned station and would break the order.
      const regular = list.filter((station) => station.line === line && /^\d/.test(station.name))
      const states = regular.map(({ status }) => status)
      expect(states, `${venture} ${line}`).toEqual(states.toSorted((a, b) => order.indexOf(a) - order.indexOf(b)))
      expect(states.filter((state) => state === 'in_progress').length).toBeLessThan(2)
    }
})

it('sets the stations of a line side by side, a second switch above it', () => {
  const places = (line: string) =>
    table.tovin!.filter((station) => station.line === line).map(({ id, x, y }) => `${id} ${x},${y}`)
  expect(places('M1').slice(0, 5)).toEqual([
    'M1-1 140,130',
    'M1-2 340,130',
    'M1-K1 540,130',
    'M1-K2 640,90',
    'M1-3 740,130',
  ])
  expect(places('M2')[2]).toBe('M2-K2 540,280')
  expect(places('M3').slice(2, 4)).toEqual(['M3-K3 460,430', 'M3-3 630,430'])
  // 120 + 170 × 6 = 1140: five stations and one switch take the places before M3-6.
  expect(places('M3')).toContain('M3-6 1140,430')
})

it('opens a decision at every switch but those that the job itself decided', () => {
  const switches = stations.filter(({ name }) => name.startsWith('Makas: '))
  expect(switches.filter((station) => !station.isSwitch)).toEqual(
    table.dulmo!.filter(({ id }) => id.startsWith('M1-K')),
  )
  expect(table.tovin!.find(({ id }) => id === 'M1-K1')).toMatchObject({ isSwitch: true, statusText: 'Makas Açık (✓)' })
})

it.each(['name', 'dept', 'purpose', 'trigger', 'inputs', 'steps', 'output', 'doneWhen', 'edgeCases'] as const)(
  'writes the %s of each',
  (field) => {
    // flatMap brings lists such as the steps and single texts into one flat list, so a blank step
    // is found as well.
    expect(stations.flatMap((station) => station[field]).filter((text) => !text.trim())).toEqual([])
  },
)
