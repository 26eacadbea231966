// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openLearningApp } from '../../tests/support/openLearningApp.ts'
import { createLearner, type Report } from './learner.ts'

/** Two tablets of one child, each with a storage of its own, and the server that both know. */
let learner: ReturnType<typeof createLearner>

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-10-12T10:00:00') })
  vi.stubGlobal('confirm', () => true)
  const kept = new Map<string, unknown>()
  const shelf = { get: (key: string) => kept.get(key), put: (key: string, entry: unknown) => kept.set(key, entry) }
  inHand = undefined
  learner = createLearner({ records: { shelf: () => shelf, together: (work: () => void) => work() } as never })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** Lays one tablet's storage where pages look for it, and the other's aside. */
let inHand: { stored: Record<string, string> } | undefined
function take(tablet: { stored: Record<string, string> }) {
  if (inHand) inHand.stored = { ...localStorage }
  localStorage.clear()
  Object.assign(localStorage, tablet.stored)
  inHand = tablet
}

function createTablet() {
  const storage = { stored: {} }
  const on = <Result>(act: (page: ReturnType<typeof openLearningApp>) => Result): Result => {
    take(storage)
    vi.advanceTimersByTime(1000)
    return act(page)
  }
  take(storage)
  const page = openLearningApp()
  page.open('hist-ch1')
  const hear = ({ body }: { body: Report }) => learner.hear(body) ?? {}
  const online = {
    'POST /api/yorun/answer': hear,
    'POST /api/yorun/confirm-mastery': hear,
    'POST /api/yorun/reset-progress': () => ({ reset_at: learner.reset() }),
    'GET /api/yorun/curriculum': () => ({ progress: JSON.parse(JSON.stringify(learner.progress())) }),
  }
  const goOffline = () => Object.keys(online).forEach((route) => delete page.routes[route])
  goOffline()
  return {
    on,
    goOffline,
    async sync() {
      await vi.advanceTimersByTimeAsync(0)
      Object.assign(page.routes, online)
      await on(({ app }) => app.store.syncFromServer())
    },
    standing: () =>
      on(({ app }) => {
        const { stage, streak, mastered } = app.store.getQState('q-ch1-01')
        const { today_correct, badges, cards_read, tts_listen_count: listens } = app.store.getGamification()
        return { stage, streak, mastered, today_correct, badges, cards: Object.keys(cards_read), listens }
      }),
  }
}

it('takes five right answers on each of two tablets for the first stage, and for nothing in Greek alone', async () => {
  const [one, two] = [createTablet(), createTablet()]
  for (const tablet of [one, two]) tablet.on(({ answer }) => answer(true, 5))
  for (const tablet of [one, two, one]) await tablet.sync()
  const both = { stage: 2, streak: 5, mastered: false, today_correct: 10 }
  expect([one.standing(), two.standing()]).toMatchObject([both, both])
})

it('hears answers in the order in which they were given, not in that in which the tablets come back', async () => {
  const [one, two] = [createTablet(), createTablet()]
  one.on(({ answer }) => answer(false))
  two.on(({ answer }) => answer(true, 4))
  await two.sync()
  await one.sync()
  expect(one.standing()).toMatchObject({ stage: 1, streak: 4 })
})

it('begins anew on both tablets, though one of them hears of it only after its next answer', async () => {
  const [one, two] = [createTablet(), createTablet()]
  two.on(({ app, answer }) => {
    app.navigation.setStudentTab('lesson')
    app.navigation.stepLessonCard(1)
    app.speech.listen('bir', 'tr')
    app.navigation.setStudentTab('practice')
    answer(true, 6)
  })
  for (const tablet of [two, one]) await tablet.sync()
  expect(one.standing()).toMatchObject({ stage: 2, streak: 6, cards: ['hist-ch1:0', 'hist-ch1:1'], listens: 1 })

  two.goOffline()
  await one.on(({ app }) => app.parent.resetAllProgress())
  two.on(({ app, answer }) => {
    app.navigation.setStudentTab('lesson')
    app.speech.listen('iki', 'tr')
    app.navigation.setStudentTab('practice')
    answer(true)
  })
  for (const tablet of [two, one]) await tablet.sync()
  const anew = { stage: 1, streak: 1, mastered: false, today_correct: 1, badges: ['first_step'] }
  expect([one.standing(), two.standing()]).toMatchObject([anew, { ...anew, cards: ['hist-ch1:0'], listens: 1 }])
})

it('lets a question be learned though it was once answered on a tablet whose clock was years ahead', async () => {
  const [one, two] = [createTablet(), createTablet()]
  vi.setSystemTime(new Date('2028-10-12T10:00:00'))
  one.on(({ answer }) => answer(false))
  vi.setSystemTime(new Date('2026-10-12T11:00:00'))
  await one.sync()
  two.on(({ answer }) => answer(true, 3))
  await two.sync()
  expect(two.standing()).toMatchObject({ streak: 3, today_correct: 3 })
})

it('counts an answer once that is told again after hundreds of newer ones', () => {
  const report = (at: number, question_id: string) =>
    ({ question_id, is_correct: true, selected_option: 'a', at, gamification: {} }) as unknown as Report
  const now = Date.now() / 1000
  const old = report(now - 1000, 'q-ch1-01')
  learner.hear(old)
  for (let second = 0; second < 320; second++) learner.hear(report(now - 900 + second, 'q-ch1-02'))
  learner.hear(old)
  expect(learner.progress().questions['q-ch1-01']).toMatchObject({ total_correct: 1 })
})
