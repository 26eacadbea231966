// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { openLearningApp } from '../../../../tests/support/openLearningApp'
import { INITIAL_QUESTIONS } from '../content/questions/bank'

beforeEach(() => [localStorage, sessionStorage].forEach((storage) => storage.clear()))
afterEach(() => vi.unstubAllGlobals())

const SYNC = 'GET /api/yorun/curriculum'

it.each(['', 'null', '7', '{"questions":[', '{"gamification":7}', '{"questions":{"q-ch1-01":{"streak":"7"}}}'])(
  'starts with the stored progress %j',
  (stored) => {
    localStorage.setItem('tovin_yorun_progress_v1', stored)
    const { app } = openLearningApp()
    expect(app.state.progress.gamification).toMatchObject({ daily_streak: 1, daily_goal: 15 })
  },
)

it('adds the server’s own questions to the built-in ones, whose text stays', async () => {
  const { app } = openLearningApp({
    [SYNC]: {
      questions: [{ id: 'q-ch1-01', q_tr: 'Başka' }, { q_tr: 'adsız' }, { id: 'q-new', chapter_id: 'hist-ch1' }],
    },
  })
  await app.store.syncFromServer()
  expect(app.state.questions).toHaveLength(INITIAL_QUESTIONS.length + 1)
  expect(app.state.questions[0]!.q_tr).toMatch(/Dorlar/)
})

it('asks again when the child has answered while the server’s copy was on its way', async () => {
  const copy = { questions: { 'q-ch1-01': { last_answered_at: 9_999_999_999, streak: 0 } } }
  const { app, answer, open, sent, routes } = openLearningApp()
  open('hist-ch1')
  routes[SYNC] = async () => {
    routes[SYNC] = {}
    answer(true)
    return { progress: copy }
  }
  await app.store.syncFromServer()
  expect(sent(SYNC)).toHaveLength(2)
  expect(app.store.getQState('q-ch1-01').streak).toBe(1)
})

it('tries a first sync again until one has worked', async () => {
  const { app, routes, sent } = openLearningApp({ [SYNC]: () => ({ status: 403, body: {} }) })
  await app.store.syncAtLeastOnce()
  routes[SYNC] = {}
  await app.store.syncAtLeastOnce()
  await app.store.syncAtLeastOnce()
  expect(sent(SYNC)).toHaveLength(2)
})

it('keeps a question that the parent adds while an older list is on its way', async () => {
  vi.stubGlobal('alert', vi.fn())
  const question = { id: 'q-new', chapter_id: 'hist-ch1' }
  const { app, routes } = openLearningApp({ 'POST /api/yorun/add-question': { question } })
  routes[SYNC] = async () => {
    await app.parent.handleAddQuestion({} as never)
    return { questions: [{ id: 'q-old', chapter_id: 'hist-ch1' }] }
  }
  await app.store.syncFromServer()
  expect(app.state.questions.at(-1)).toEqual(question)
})

it('looks whether a question is there whose answer got lost on the way', async () => {
  const told = vi.fn()
  vi.stubGlobal('alert', told)
  const added = { id: 'q-new', chapter_id: 'hist-ch1' }
  const { app } = openLearningApp({
    'POST /api/yorun/add-question': { status: 502, text: '<h1>Bad Gateway' },
    [SYNC]: { questions: [added] },
  })
  expect(await app.parent.handleAddQuestion({} as never)).toBe(false)
  expect(told).toHaveBeenCalledWith(expect.stringContaining('yine de yapılmış olabilir'))
  await vi.waitFor(() => expect(app.state.questions.at(-1)).toEqual(added))
})

describe('a reset', () => {
  const RESET = 'POST /api/yorun/reset-progress'
  const old = { progress: { questions: { 'q-ch1-01': { streak: 9 } }, gamification: { xp: 500 } } }

  beforeEach(() => {
    vi.stubGlobal('confirm', () => true)
    vi.stubGlobal('alert', vi.fn())
  })

  it('counts as soon as the server has heard it, whatever an older reply says', async () => {
    let reply: (body: unknown) => void = () => {}
    const { app, routes, sent, open, answer } = openLearningApp({
      [SYNC]: () => new Promise((resolve) => (reply = resolve)),
      [RESET]: { ok: true },
    })
    app.state.userToken = 'token'
    open('hist-ch1')
    answer(true)
    const syncing = app.store.syncFromServer()
    await vi.waitFor(() => expect(sent(SYNC)).toHaveLength(1))
    await app.parent.resetAllProgress()
    reply(old)
    await syncing
    expect(app.store.getQState('q-ch1-01').streak).toBe(0)
    expect(app.state).toMatchObject({ answeredCurrent: false, selectedOption: null, shownQuestionId: 'q-ch1-01' })
    expect(sent(RESET)[0]!.headers).toMatchObject({ 'x-user-token': 'token' })

    // A server that doesn't know the time of the reset may still hold what another tablet has told it.
    routes[SYNC] = old
    await app.store.syncFromServer()
    expect([app.store.getQState('q-ch1-01').streak, openLearningApp().app.store.getQState('q-ch1-01').streak]).toEqual([
      0, 0,
    ])
  })

  it('that the server refuses changes nothing, and says so', async () => {
    const { app, open, answer } = openLearningApp({
      [RESET]: () => ({ status: 403, body: { detail: 'Ebeveyn girişi gerekir.' } }),
    })
    open('hist-ch1')
    answer(true)
    await app.parent.resetAllProgress()
    expect(alert).toHaveBeenCalledWith('Sıfırlama hatası: Ebeveyn girişi gerekir.')
    expect(app.store.getQState('q-ch1-01').streak).toBe(1)
  })
})

it('lets two tabs learn side by side, also while the server is away', async () => {
  const [first, second] = [openLearningApp(), openLearningApp()]
  for (const { routes } of [first, second]) delete routes['POST /api/yorun/answer']
  first.open('hist-ch1')
  second.open('hist-ch1')
  first.answer(true, 3)
  second.answer(true)
  second.app.game.nextSmartQuestion()
  second.answer(true)
  first.app.navigation.setStudentTab('lesson')

  const later = openLearningApp()
  const streaks = ['q-ch1-01', 'q-ch1-02'].map((id) => later.app.store.getQState(id).streak)
  expect([streaks, later.app.store.getGamification().today_correct]).toEqual([[4, 1], 5])
  await later.app.reports.send()
  expect(later.sent('POST /api/yorun/answer')).toHaveLength(5)
})

it('follows another tab, also when the tablet had no room for this one', () => {
  const device = localStorage
  const { app, open, answer } = openLearningApp()
  const refuse = () => {
    throw new DOMException('', 'QuotaExceededError')
  }
  vi.stubGlobal('localStorage', { getItem: (key: string) => device.getItem(key), setItem: refuse, removeItem() {} })
  open('hist-ch1')
  answer(true)
  device.setItem('tovin_yorun_progress_v1', '{"questions":{"q-ch1-02":{"streak":3}}}')
  app.store.followOtherTabs()
  expect(['q-ch1-01', 'q-ch1-02'].map((id) => app.store.getQState(id).streak)).toEqual([1, 3])
})
