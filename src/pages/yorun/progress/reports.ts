import { localStore } from '@/platform/storage'
import type { LearningApp } from '../learningApp'
import type { GamificationState } from './records'

const REPORTS_KEY = 'tovin_yorun_reports_v1'

interface Report {
  path: string
  body: object
}

/** What the child answered and decided, kept until the server has heard of it, and told in that order. */
export interface Reports {
  answer(report: { question_id: string; is_correct: boolean; selected_option: string }): void
  decision(report: { question_id: string; learned: boolean }): void
  /** Sends what waits. Ends when nothing is left, or when the server cannot be reached. */
  send(): Promise<void>
  /** How many there have been since the page began. */
  count(): number
  /** Forgets what waits; ends when none is on its way any more. */
  clear(): Promise<void>
}

export function createReports(app: LearningApp): Reports {
  const stored = localStore.readJson<Report[]>(REPORTS_KEY)
  let waiting = Array.isArray(stored) ? stored : []
  let sending: Promise<void> | undefined
  let made = 0

  function keep(reports: Report[]) {
    waiting = reports
    localStore.writeJson(REPORTS_KEY, waiting)
  }

  function tell(path: string, body: object) {
    made++
    // As it is at this moment: later answers change the record.
    const gamification = JSON.parse(JSON.stringify(app.store.getGamification())) as GamificationState
    keep([...waiting, { path, body: { ...body, gamification } }])
    void send()
  }

  const send = () => (sending ??= sendAll().finally(() => (sending = undefined)))

  async function sendAll() {
    for (let next = waiting[0]; next; next = waiting[0]) {
      const { status } = await app.server.post(next.path, next.body)
      if (status === 0 || status >= 500) return
      const sent = next
      keep(waiting.filter((report) => report !== sent))
    }
  }

  return {
    answer: (report) => tell('/api/yorun/answer', report),
    decision: (report) => tell('/api/yorun/confirm-mastery', report),
    send,
    count: () => made,
    async clear() {
      keep([])
      await sending
    },
  }
}
