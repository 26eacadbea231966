// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createOffice } from '../../../../../tests/support/office'
import { createMetroMap } from '../metro/createMetroMap'
import { runHistory } from '../seed/runs/history'
import { createBench } from './createBench'
import { createRuns } from './createRuns'

// Stations, restarts and retries all wait on timers, so the tests move the clock by hand.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * Both come from one workspace, so the map read by a test is the one that the run moves along.
 */
function officeRuns() {
  const workspace = createOffice()
  return { map: workspace.insideOf(createMetroMap), runs: workspace.insideOf(createRuns) }
}

it('takes the train from station to station, and records the run at the end', () => {
  const { map, runs } = officeRuns()
  runs.metroMode.value = 'runs'
  runs.startDevizadiRun()
  // A train is already under way, so this second start is ignored and the line stays M1.
  runs.startDevizadiRun('M2')
  expect([runs.metroMode.value, runs.devizadiActiveLine.value]).toEqual(['map', 'M1'])
  const stops = [map.selectedMetroJob.value!.id]
  // The first station is reached at once, without a tick. Seven stops therefore take only six
  // steps of 750 ms.
  for (let stop = 1; stop < 7; stop++) {
    vi.advanceTimersByTime(750)
    stops.push(map.selectedMetroJob.value!.id)
  }
  expect(stops).toEqual(['M1-1', 'M1-2', 'M1-K1', 'M1-K2', 'M1-3', 'M1-4', 'M1-5'])
  // The index counts all seven stops, but the raised M1-K2 takes no place of its own. The last
  // station stands in the sixth place, at 140 + 200 × 5 = 1140.
  expect([runs.devizadiActiveStationIndex.value, runs.devizadiTrainPosition.value]).toEqual([6, { x: 1140, y: 130 }])
  expect(runs.devizadiRunHistory.value).toEqual(runHistory)

  // The seventh tick finds no further station. Only then does the run end and enter the history,
  // with 7 × 0.7 = 4.9 seconds as its duration.
  vi.advanceTimersByTime(750)
  expect([runs.devizadiRunning.value, runs.devizadiActiveStationIndex.value]).toEqual([false, -1])
  const [run, ...earlier] = runs.devizadiRunHistory.value
  expect(earlier).toEqual(runHistory)
  expect(runs.devizadiSelectedRun.value).toBe(run)
  expect(run).toMatchObject({
    target: 'M1 Hattı Otonom Koşumu',
    duration: '4.9s',
    stepsCount: 7,
    preparedActions: ['M1 hattında 7 blok işletildi', 'Hazırlanan çıktılar hazır'],
    agent: 'Görkem & Kutay',
  })
  expect(run!.id).toMatch(/^RUN-\d{4}$/)
  // Shows that the interval was cleared: one still ticking would record the run again.
  vi.advanceTimersByTime(5000)
  expect(runs.devizadiRunHistory.value).toHaveLength(runHistory.length + 1)
})

it.each([
  ['M3', undefined, 'M3'],
  ['M3', 'M2', 'M2'],
])('runs the line that is shown, %s, or the one that is named, %s', (shown, named, line) => {
  const { map, runs } = officeRuns()
  map.selectedMetroLine.value = shown
  runs.startDevizadiRun(named)
  expect([runs.devizadiActiveLine.value, map.selectedMetroJob.value!.line]).toEqual([line, line])
})

it('records nothing when it is stopped midway, nor for a line without stations', () => {
  const { map, runs } = officeRuns()
  runs.startDevizadiRun()
  // Ticks at 750 and 1500 ms have passed, so the train is at its third stop, M1-K1, at x 540.
  vi.advanceTimersByTime(1600)
  runs.stopDevizadiRun()
  vi.advanceTimersByTime(9000)
  expect([runs.devizadiRunning.value, runs.devizadiActiveStationIndex.value]).toEqual([false, -1])
  expect(runs.devizadiTrainPosition.value).toEqual({ x: 540, y: 130 })

  map.selectedMetroVentureProjectId.value = 'dulmo'
  runs.startDevizadiRun('M2')
  // The line is taken over before its stations are looked up, so M2 is active although nothing
  // runs.
  expect([runs.devizadiRunning.value, runs.devizadiActiveLine.value]).toEqual([false, 'M2'])
  expect(runs.devizadiRunHistory.value).toEqual(runHistory)
})

it('starts again at the first station, unless it is stopped before that', () => {
  const { map, runs } = officeRuns()
  runs.startDevizadiRun()
  vi.advanceTimersByTime(1600)
  runs.restartDevizadiRun('M2')
  expect(runs.devizadiRunning.value).toBe(false)
  vi.advanceTimersByTime(80)
  expect([runs.devizadiRunning.value, map.selectedMetroJob.value!.id]).toEqual([true, 'M2-1'])
  // The stop comes before the 80 ms are over and must also cancel the start that is still pending.
  runs.restartDevizadiRun()
  runs.stopDevizadiRun()
  vi.advanceTimersByTime(80)
  expect(runs.devizadiRunning.value).toBe(false)
})

it('mends a failed run when it is tried again', () => {
  const { runs } = officeRuns()
  const failed = runs.devizadiRunHistory.value.find((run) => run.canRetry)!
  runs.retryDevizadiRun(failed)
  expect([failed.status, failed.canRetry]).toEqual(['running', false])
  vi.advanceTimersByTime(800)
  expect(failed.status).toBe('success')
  // The first step had not failed, so its output survives the retry. Only the failed second step
  // gets a new text.
  const [first, second] = failed.steps
  expect(first!.output).toBe('Son 30 günden üç güçlü sinyal seçildi.')
  expect(second).toMatchObject({ status: 'success', output: 'Yeniden denendi ve yeşile döndü (✓)' })
  expect(second).not.toHaveProperty('error')
  // The retry changed a clone of the history, so another office still shows a failed run.
  expect(officeRuns().runs.devizadiRunHistory.value[1]!.status).toBe('failed')
})

it('shows the result of the block that was tried last', () => {
  const bench = createBench()
  const [first, second] = bench.devizadiBlocks.value
  expect(bench.devizadiBenchResult.value).toBe(first!.testOutput)
  bench.testDevizadiBlock(first!)
  // The first test would end at 450 ms, the second ends at 300 + 450 = 750. At 600 the bench must
  // still be running, which holds only if the first timer was cancelled.
  vi.advanceTimersByTime(300)
  bench.testDevizadiBlock(second!)
  vi.advanceTimersByTime(300)
  expect(bench.devizadiBenchRunning.value).toBe(true)
  vi.advanceTimersByTime(150)
  expect(bench.devizadiBenchRunning.value).toBe(false)
  expect(bench.devizadiBenchResult.value).toBe(`✓ Başarılı: ${second!.testOutput}`)
})
