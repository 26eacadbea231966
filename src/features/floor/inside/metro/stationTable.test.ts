import { expect, it } from 'vitest'
import { metroStationsByProject as table } from './stationTable'

const stations = Object.values(table).flat()
const count = (test: (station: (typeof stations)[number]) => boolean) => stations.filter(test).length

it('holds the stations of six ventures', () => {
  expect(Object.entries(table).map(([venture, list]) => [venture, list.length])).toEqual([
    ['dulmo', 7],
    ['tovin', 20],
    ['qelmarin-fintech', 19],
    ['pendro', 19],
    ['tirun', 19],
    ['kuloterin', 19],
  ])
  expect(count((station) => station.status === 'completed')).toBe(57)
  expect(count((station) => station.status === 'in_progress')).toBe(15)
  expect(count((station) => station.status === 'planned')).toBe(31)
  expect(stations.flatMap((station) => station.steps)).toHaveLength(235)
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
  expect(places('M3').at(-1)).toBe('M3-6 1140,430')
})

it('opens a decision at every switch but those that the job itself decided', () => {
  expect(count((station) => station.isSwitch === true)).toBe(16)
  expect(count((station) => station.statusText === 'Makas Açık (✓)')).toBe(15)
  const decided = table.dulmo!.filter((station) => station.name.startsWith('Makas: '))
  expect(decided.map((station) => [station.id, 'isSwitch' in station])).toEqual([
    ['M1-K1', false],
    ['M1-K2', false],
  ])
})

it.each([
  ['name', 22, 57],
  ['dept', 7, 25],
  ['purpose', 86, 244],
  ['trigger', 22, 106],
  ['inputs', 35, 133],
  ['steps', 28, 131],
  ['output', 22, 121],
  ['doneWhen', 27, 111],
  ['edgeCases', 39, 117],
] as const)('keeps each %s between %i and %i characters', (field, least, most) => {
  const odd = stations.flatMap((station) => station[field]).filter((text) => text.length < least || text.length > most)
  expect(odd).toEqual([])
})
