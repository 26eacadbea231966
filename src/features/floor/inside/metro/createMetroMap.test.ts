// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { createOffice } from '../../../../../tests/support/office'
import { createMetroMap } from './createMetroMap'
import { metroStationsByProject } from './stationTable'

const alert = vi.fn()
beforeEach(() => vi.stubGlobal('alert', alert.mockReset()))

function mapIn(clientWidth = 1280, clientHeight = 720) {
  const workspace = createOffice()
  const map = workspace.insideOf(createMetroMap)
  const viewport = document.createElement('div')
  Object.defineProperties(viewport, { clientWidth: { value: clientWidth }, clientHeight: { value: clientHeight } })
  map.metroViewport.value = viewport
  const station = (id: string) => map.metroStations.value.find((candidate) => candidate.id === id)!
  const view = () => [map.metroZoom.value, map.metroPanX.value, map.metroPanY.value]
  async function select(id: string) {
    Object.assign(workspace.projects.selectedProject, { value: { id, name: id } })
    await nextTick()
  }
  return { workspace, map, station, view, select }
}

it.each([
  ['qelmarin-fintech', 'qelmarin-fintech'],
  ['pendro-shop', 'pendro'],
  ['KuloTerin', 'kuloterin'],
  ['dulmo', 'dulmo'],
  ['dulmo-2', 'tovin'],
  ['halcovalabs', 'tovin'],
  ['yorun', 'yorun', 'tovin'],
  ['constructor', 'tovin'],
])('shows the stations of the project "%s"', async (id, venture, whose = venture) => {
  const { map, select } = mapIn()
  await select(id)
  expect([map.selectedMetroVentureProjectId.value, map.selectedWorkflowProjectFilter.value]).toEqual([venture, venture])
  expect(map.metroStations.value).toBe(metroStationsByProject[whose])
})

it('keeps the selected place when the venture changes, with the new venture’s own record', async () => {
  const { map, station, select } = mapIn()
  expect(map.selectedMetroJob.value).toBe(station('M1-1'))
  map.openMetroJobDetails(station('M2-3'))
  await select('pendro')
  expect(map.selectedMetroJob.value).toBe(station('M2-3'))
  await select('dulmo')
  expect(map.selectedMetroJob.value).toBe(station('M1-1'))
  map.selectedMetroLine.value = 'M2'
  await nextTick()
  expect(map.filteredMetroStations.value).toEqual([])
  expect(map.selectedMetroJob.value).toBe(station('M1-1'))
})

it.each([
  ['halcovalabs', 'TVN', 'Tovin'],
  ['pendro-shop', 'Pendro', 'Pendro'],
  ['dulmo', 'DULM', 'DULMO'],
])('names the venture of the project "%s"', async (id, code, name) => {
  const { workspace, map, select } = mapIn()
  workspace.projects.projectsList.value = [
    { id: 'tovin', name: 'Tovin', code: 'TVN' },
    { id: 'pendro', name: 'Pendro' },
  ]
  await select(id)
  expect([map.currentVentureCode.value, map.currentVentureName.value]).toEqual([code, name])
})

it('makes room below a line for the steps of its open station', () => {
  const { map, station } = mapIn()
  const layout = () => [map.treeHeight.value, ...['M1', 'M2', 'M3'].map(map.getLineBaseY), map.metroSvgHeight.value]
  expect(layout()).toEqual([0, 130, 280, 430, 570])
  map.toggleMetroStationTree(station('M1-1'))
  expect(layout()).toEqual([202, 130, 512, 662, 812])
  map.toggleMetroStationTree(station('M3-1'))
  expect(layout()).toEqual([240, 130, 280, 430, 850])
  map.selectedMetroLine.value = 'M1'
  expect(layout()).toEqual([0, 130, 280, 430, 570])
  map.selectedMetroLine.value = 'all'
  map.toggleMetroStationTree(station('M3-1'))
  expect(layout()).toEqual([0, 130, 280, 430, 570])
})

it('opens one drawer: for the decision of a switch, for the job of any other station', async () => {
  const { map, station, select } = mapIn()
  const drawers = () => [map.isDecisionDrawerOpen.value, map.isJobDrawerOpen.value]
  map.handleMetroStationClick(station('M1-K1'))
  expect([...drawers(), map.expandedMetroStationId.value]).toEqual([true, false, 'M1-K1'])
  map.approveBlindspotFix('M1-K1')
  expect(alert).toHaveBeenCalledWith('✓ Onaylandı: M1-K1 kör nokta makası başarıyla çözümlendi ve ana hatta bağlandı.')
  expect(drawers()).toEqual([false, false])
  await select('dulmo')
  map.selectMetroStep(station('M1-K1'), 2)
  expect([...drawers(), map.isJobStepExpanded(2), map.isJobStepExpanded(1)]).toEqual([false, true, true, false])
  map.toggleJobStepSkillDetails(1)
  expect([map.isJobStepSkillExpanded(1), map.isJobStepSkillExpanded(2)]).toEqual([false, true])
})

it.each([
  [1280, 720, [0.82, 33, 126]],
  [1920, 1080, [1, 220, 255]],
  [800, 600, [0.6, -44, 129]],
  [639, 900, [0.75, 16, 28]],
])('fits the map to %i × %i', (width, height, expected) => {
  const { map, view } = mapIn(width, height)
  map.fitMetroToScreen()
  expect(view()).toEqual(expected)
})

it.each([
  [1280, 720, 'M3-6', [0.9, -386, -27]],
  [390, 844, 'M1-1', [0.75, 90, 223]],
])('brings a station into view in %i × %i, and opens it', (width, height, id, expected) => {
  const { map, station, view } = mapIn(width, height)
  map.jumpToStation(station(id))
  expect(view()).toEqual(expected)
  expect([map.selectedMetroJob.value, map.isJobDrawerOpen.value]).toEqual([station(id), true])
})

it('takes the end of a drag for no click', () => {
  vi.useFakeTimers()
  const { map, station } = mapIn()
  const mouse = (clientX: number) => new MouseEvent('mouse', { clientX })
  const dragBy = (pixels: number) => {
    map.onMetroMouseDown(mouse(0))
    map.onMetroMouseMove(mouse(pixels))
    map.onMetroMouseUp()
    map.handleMetroStationClick(station('M2-1'))
  }
  dragBy(5)
  expect([map.isJobDrawerOpen.value, map.expandedMetroStationId.value]).toEqual([false, null])
  vi.advanceTimersByTime(200)
  dragBy(4)
  expect([map.isJobDrawerOpen.value, map.expandedMetroStationId.value]).toEqual([true, 'M2-1'])
  vi.useRealTimers()
})
