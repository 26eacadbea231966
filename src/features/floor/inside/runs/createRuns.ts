/*
 * Plays a run along one line of the metro map and keeps the history of such runs. A start picks
 * the line, selects its first station, and an interval moves on from there, writing each stop into
 * the map's own selected job. When the stations run out, the run is stopped and a record made of
 * their texts goes to the front of the history. Stopping, restarting and the natural end share one
 * function that clears the timers.
 */
import { ref } from 'vue'
import type { Workspace } from '@/workspace'
import { createMetroMap } from '../metro/createMetroMap'
import type { MetroStation } from '../metro/station'
import { runHistory } from '../seed/runs/history'
import type { DevizadiRun } from './run'

const STATION_MS = 750
const RESTART_MS = 80
const RETRY_MS = 800

/**
 * Runs the work of a line: a train that stops at its stations one after the other. Nothing leaves the page, and what a run
 * brings is what its stations say.
 */
export function createRuns(workspace: Pick<Workspace, 'insideOf'>) {
  const { metroStations, selectedMetroLine, selectedMetroJob } = workspace.insideOf(createMetroMap)

  /** What the metro area shows. */
  const metroMode = ref<'map' | 'runs' | 'bench' | 'workflows' | 'recurring'>('map')
  const devizadiRunning = ref(false)
  const devizadiActiveStationIndex = ref(-1)
  const devizadiTrainPosition = ref({ x: 140, y: 130 })
  const devizadiActiveLine = ref('M1')
  // Cloned because a retry changes runs and their steps in place, which would otherwise reach the
  // shared seed.
  const devizadiRunHistory = ref(structuredClone(runHistory))
  const devizadiSelectedRun = ref(devizadiRunHistory.value[0]!)
  let runTimer: ReturnType<typeof setInterval> | undefined
  let restartTimer: ReturnType<typeof setTimeout> | undefined

  function startDevizadiRun(targetLine?: string) {
    // One train at a time: a second interval would overwrite runTimer, and the first could no
    // longer be stopped. It also makes a pending restart harmless when a run was started by hand
    // meanwhile.
    if (devizadiRunning.value) return
    const line = targetLine || (selectedMetroLine.value === 'all' ? 'M1' : selectedMetroLine.value)
    devizadiActiveLine.value = line
    metroMode.value = 'map'
    // The filter makes a list of its own, so a run keeps to these stations even if the map changes
    // to another venture midway.
    const stations = metroStations.value.filter((station) => station.line === line)
    if (!stations.length) return

    devizadiRunning.value = true
    let stop = 0
    // The first stop is made here because setInterval waits a full period before its first call.
    arriveAt(stations[stop]!, stop)
    runTimer = setInterval(() => {
      const station = stations[++stop]
      if (station) return arriveAt(station, stop)
      // Stops before recording, so the interval cannot fire again and add the same run twice.
      stopDevizadiRun()
      devizadiRunHistory.value.unshift(recordOf(line, stations))
      devizadiSelectedRun.value = devizadiRunHistory.value[0]!
    }, STATION_MS)
  }

  function arriveAt(station: MetroStation, index: number) {
    devizadiActiveStationIndex.value = index
    devizadiTrainPosition.value = { x: station.x, y: station.y }
    selectedMetroJob.value = station
  }

  /** The train stays where it is; nothing is recorded. */
  function stopDevizadiRun() {
    clearInterval(runTimer)
    // A restart still waiting would otherwise set the train off after the stop. It also means that
    // quick repeated restarts end in a single start.
    clearTimeout(restartTimer)
    devizadiRunning.value = false
    devizadiActiveStationIndex.value = -1
  }

  function restartDevizadiRun(targetLine?: string) {
    stopDevizadiRun()
    // Without a target, the line is chosen only when the delay is over, from what the map shows
    // then.
    restartTimer = setTimeout(() => startDevizadiRun(targetLine), RESTART_MS)
  }

  function retryDevizadiRun(run: DevizadiRun) {
    run.status = 'running'
    // Withdrawn at once, not after the delay, so that the run no longer counts as one to retry
    // while it is running.
    run.canRetry = false
    setTimeout(() => {
      run.status = 'success'
      for (const step of run.steps.filter(({ status }) => status === 'failed')) {
        step.status = 'success'
        step.output = 'Yeniden denendi ve yeşile döndü (✓)'
        delete step.error
      }
    }, RETRY_MS)
  }

  return {
    metroMode,
    devizadiRunning,
    devizadiActiveStationIndex,
    devizadiTrainPosition,
    devizadiActiveLine,
    devizadiRunHistory,
    devizadiSelectedRun,
    startDevizadiRun,
    stopDevizadiRun,
    restartDevizadiRun,
    retryDevizadiRun,
  }
}

/**
 * The durations are worked out, not measured: seven stations give 4.9s, though the train takes 7 ×
 * 750 ms = 5.25 s. The agent is that of the first station, so the list must not be empty, which
 * the start makes sure of.
 */
function recordOf(line: string, stations: MetroStation[]): DevizadiRun {
  return {
    id: `RUN-${1000 + Math.floor(Math.random() * 9000)}`,
    trigger: 'manual',
    status: 'success',
    target: `${line} Hattı Otonom Koşumu`,
    line,
    date: 'Az önce',
    duration: `${(stations.length * 0.7).toFixed(1)}s`,
    stepsCount: stations.length,
    preparedActions: [`${line} hattında ${stations.length} blok işletildi`, 'Hazırlanan çıktılar hazır'],
    agent: stations[0]!.agent,
    steps: stations.map(({ name, output }) => ({ name, status: 'success', duration: '0.6s', output })),
  }
}
