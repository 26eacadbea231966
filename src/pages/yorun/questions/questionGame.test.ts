// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { openLearningApp } from '../../../../tests/support/openLearningApp'

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ now: new Date('2026-10-12T10:00:00') })
})
afterEach(() => vi.useRealTimers())

it('goes the whole way of one question: five times in both languages, five times in Greek', () => {
  const { app, answer, open, notices, shownId, sounds } = openLearningApp()
  open('hist-ch2')
  const id = shownId()!

  answer(true, 4)
  expect(notices).toEqual([
    '✨ +10 XP • Doğru Cevap (1/5 İki Dilli)',
    '✨ +10 XP • Doğru Cevap (2/5 İki Dilli)',
    '✨ +15 XP • Doğru Cevap (3/5 İki Dilli)',
    '✨ +15 XP • Doğru Cevap (4/5 İki Dilli)',
  ])
  app.game.repeatSameQuestion()
  answer(true)
  expect(notices.at(-1)).toBe('✨ +50 XP • 1. Aşama (5/5) Tamam! 🇬🇷 Tek Dilli Aşama Açıldı!')
  expect(app.state.pendingCelebration).toMatchObject({ type: 'stage2', question: { id } })

  // The right arrow key does that behind the dialog.
  app.game.nextSmartQuestion()
  app.game.closeCelebrationAndRepeat()
  expect([shownId(), app.state.pendingCelebration, app.state.answeredCurrent]).toEqual([id, null, false])
  answer(true, 5)
  expect(notices.slice(-2)).toEqual([
    '✨ +25 XP • 🇬🇷 Yunanca Doğru Cevap (4/5)',
    '✨ +95 XP • 👑 ÖĞRENİLDİ! (5/5 Tek Dilli Yunanca Tamamlandı!)',
  ])
  expect(app.state.pendingCelebration?.type).toBe('mastered')
  expect(new Set(sounds())).toEqual(new Set(['correct', 'stage2', 'mastered']))

  app.game.confirmMastery(id, false)
  expect([shownId(), app.store.getQState(id)]).toMatchObject([id, { greek_streak: 3 }])
  answer(true, 2)
  app.game.confirmMastery(id, true)
  expect(shownId()).not.toBe(id)
  expect(app.store.getGamification()).toMatchObject({
    combo: 12,
    today_correct: 12,
    badges: expect.arrayContaining(['combo_10']),
  })
})

it('tells of a first answer at once, and of what it has earned a moment later', async () => {
  const { answer, open, notices, app } = openLearningApp()
  open('hist-ch1')
  answer(true)
  app.game.submitAnswer('q-ch1-01', 'b')
  expect(notices).toEqual(['✨ +10 XP • Doğru Cevap (1/5 İki Dilli)'])
  await vi.advanceTimersByTimeAsync(500)
  expect(notices.at(-1)).toBe('🏅 YENİ ROZET: 🎯 İlk Kıvılcım (+20 XP)!')
})

it('announces a level that an answer has reached, but none that was loaded', async () => {
  const { answer, open, notices, app } = openLearningApp()
  open('hist-ch1')
  Object.assign(app.state.progress.gamification, { tts_listen_count: 14, cards_read: { 'hist-ch1:0': true } })
  app.settle()
  answer(true)
  await vi.advanceTimersByTimeAsync(400)
  expect(notices.filter((notice) => notice.includes('SEVİYE'))).toEqual(['🎉 SEVİYE ATLADIN! Sv.2: 🏺 Çömlek Çırağı!'])

  app.store.saveLocalProgress()
  const later = openLearningApp()
  await vi.advanceTimersByTimeAsync(1000)
  expect([later.app.state.progress.gamification.xp, later.notices]).toEqual([105, []])
})

describe('a filtered list', () => {
  it('keeps the question on show until somebody moves on, and skips none then', () => {
    const { app, answer, open, shownId } = openLearningApp()
    open('hist-ch2')
    const { length } = app.game.getChapterQuestions('hist-ch2')
    app.state.progress.questions['q-ch2-02'] = { ...app.store.getQState('q-ch2-02'), bilingual_streak: 4, streak: 4 }
    app.game.setPracticeFilter('stage1')
    app.navigation.goToQuestionIndex(1)
    answer(true)
    expect(app.state.pendingCelebration?.type).toBe('stage2')
    expect([shownId(), app.game.getChapterQuestions('hist-ch2')]).toMatchObject(['q-ch2-02', { length }])
    app.game.closeCelebrationAndNext()
    expect([shownId(), app.game.getChapterQuestions('hist-ch2')]).toMatchObject(['q-ch2-03', { length: length - 1 }])
    app.game.prevQuestion()
    expect(shownId()).toBe('q-ch2-01')
  })

  it('shows the whole chapter where it would be empty', () => {
    const { app, open } = openLearningApp()
    open('hist-ch2')
    const all = app.game.getChapterQuestions('hist-ch2')
    app.game.setPracticeFilter('mastered')
    expect(app.game.getChapterQuestions('hist-ch2')).toEqual(all)
  })
})

it('passes over what is learned, and goes round when all of it is', () => {
  const { app, open, shownId } = openLearningApp()
  open('hist-rev1')
  const learn = (id: string) => (app.state.progress.questions[id] = { ...app.store.getQState(id), mastered: true })
  learn('q-rev-02')
  learn('q-rev-03')
  app.game.nextSmartQuestion()
  expect(shownId()).toBe('q-rev-04')
  app.game.prevQuestion()
  expect(shownId()).toBe('q-rev-03')
  const ids = app.game.getChapterQuestions('hist-rev1').map(({ id }) => id)
  ids.forEach(learn)
  const seen = ids.map(() => (app.game.nextSmartQuestion(), shownId()))
  expect(seen).toEqual([...ids.slice(3), ...ids.slice(0, 3)])
})

describe('the reports', () => {
  it('wait for the network, over a restart too, and go out one by one in their order', async () => {
    const first = openLearningApp({ 'POST /api/yorun/answer': undefined })
    first.open('hist-ch1')
    first.answer(true)
    first.app.game.repeatSameQuestion()
    first.answer(false)
    await vi.advanceTimersByTimeAsync(0)

    const later = openLearningApp()
    await later.app.store.syncFromServer()
    const told = later.sent('POST /api/yorun/answer').map(({ body }) => body)
    expect(told.map(({ is_correct, gamification }) => [is_correct, gamification.combo])).toEqual([
      [true, 1],
      [false, 0],
    ])
    expect(later.requests.at(-1)?.path).toBe('/api/yorun/curriculum')
    await later.app.reports.send()
    expect(later.sent('POST /api/yorun/answer')).toHaveLength(2)
  })

  it('of two tabs go out both, though they were made in the same moment', async () => {
    const tabs = ['hist-ch1', 'hist-ch2'].map((chapter) => {
      const tab = openLearningApp({ 'POST /api/yorun/answer': undefined })
      tab.open(chapter)
      return tab
    })
    for (const { answer } of tabs) answer(true)
    await vi.advanceTimersByTimeAsync(0)
    const later = openLearningApp()
    await later.app.reports.send()
    expect(later.sent('POST /api/yorun/answer')).toHaveLength(2)
  })

  it.each([
    [502, 'kept while the server is down'],
    [401, 'kept until the tablet is let in again'],
    [429, 'kept while the server has too much to do'],
    [400, 'dropped when the server can make nothing of them'],
  ])('are, after a %i, %s', async (status, fate) => {
    const { app, answer, open, routes, sent } = openLearningApp({
      'POST /api/yorun/answer': () => ({ status, body: {} }),
    })
    open('hist-ch1')
    answer(true)
    await vi.advanceTimersByTimeAsync(0)
    routes['POST /api/yorun/answer'] = {}
    await app.reports.send()
    await app.reports.send()
    expect(sent('POST /api/yorun/answer')).toHaveLength(fate.startsWith('kept') ? 2 : 1)
  })

  it('that an older page has kept go out too', async () => {
    const body = { question_id: 'q-ch1-01', is_correct: true, selected_option: 'a', gamification: {} }
    localStorage.setItem('tovin_yorun_reports_v1', JSON.stringify([{ path: '/api/yorun/answer', body }]))
    const { app, sent } = openLearningApp()
    await app.reports.send()
    expect(sent('POST /api/yorun/answer').map((request) => request.body)).toEqual([body])
  })
})
