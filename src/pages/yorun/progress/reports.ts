import { generateUUID } from '@/platform/ids'
import { isAnswered } from '@/platform/requests/failures'
import { localStore } from '@/platform/storage'
import type { LearningApp } from '../learningApp'
import type { Answer, Decision } from './records'

/** Each report has a place of its own, so that no tab writes over what another one keeps. */
const PLACE = 'tovin_yorun_report:'
const TIME_LENGTH = 15
/** Where older pages kept them all together. */
const OLD_REPORTS_KEY = 'tovin_yorun_reports_v1'

/** These say who may not tell it now, and nothing about what is told. */
const notAboutTheAnswer = [401, 403]

interface Report {
  path: string
  body: object
}

/** What the child answered and decided, kept until the server has heard of it, and told in that order. */
export interface Reports {
  /** The time of what happens now, in epoch seconds; no two are equal. */
  moment(): number
  answer(report: Answer & { selected_option: string }): void
  decision(report: Decision): void
  /** Sends what waits. Ends when nothing is left, or when the server can't hear it now. */
  send(): Promise<void>
  /** How many there have been since the page began. */
  count(): number
  /** Forgets what waits; ends when none is on its way any more. */
  clear(): Promise<void>
}

export function createReports(app: LearningApp): Reports {
  /** Two tabs may be answered in within the same millisecond. */
  const page = generateUUID()
  /** What the storage has no room for lives as long as the page. */
  const unstored = new Map<string, Report>()
  let sending: Promise<void> | undefined
  let made = 0
  /** In milliseconds, as in the places of the reports. */
  let latest = Number(places().at(-1)?.slice(PLACE.length).slice(0, TIME_LENGTH)) || 0

  keepOlder()

  function places(): string[] {
    return [...localStore.keys(PLACE), ...unstored.keys()].toSorted()
  }

  function keep(at: number, report: Report) {
    const place = `${PLACE}${String(at).padStart(TIME_LENGTH, '0')}-${page}`
    const text = JSON.stringify(report)
    localStore.write(place, text)
    if (localStore.read(place) === null) unstored.set(place, JSON.parse(text))
  }

  function forget(place: string) {
    unstored.delete(place)
    localStore.remove(place)
  }

  function keepOlder() {
    const older = localStore.readJson<Report[]>(OLD_REPORTS_KEY)
    localStore.remove(OLD_REPORTS_KEY)
    if (Array.isArray(older)) older.forEach((report, at) => keep(at, report))
  }

  function moment() {
    latest = Math.max(Math.floor(app.server.now()), latest + 1)
    return latest / 1000
  }

  function tell(path: string, report: Answer | Decision) {
    made++
    // The record as it is at this moment: later answers change it.
    keep(Math.round(report.at * 1000), { path, body: { ...report, gamification: app.store.getGamification() } })
    void send()
  }

  const send = () => (sending ??= sendAll().finally(() => (sending = undefined)))

  async function sendAll() {
    for (let [place] = places(); place; [place] = places()) {
      const report = unstored.get(place) ?? localStore.readJson<Report>(place)
      if (report?.path) {
        const reply = await app.server.post(report.path, report.body)
        if (!isAnswered(reply) || notAboutTheAnswer.includes(reply.status)) return
      }
      forget(place)
    }
  }

  return {
    moment,
    answer: (report) => tell('/api/yorun/answer', report),
    decision: (report) => tell('/api/yorun/confirm-mastery', report),
    send,
    count: () => made,
    async clear() {
      places().forEach(forget)
      await sending
    },
  }
}
