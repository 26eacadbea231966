import { vi } from 'vitest'
import { createLearningApp } from '@/pages/yorun/createLearningApp'
import type { StudentTab } from '@/pages/yorun/progress/records'
import { fakeNetwork } from './fakeNetwork'

const approved = { status: 'approved', name: 'Lomi Tablet' }

/** The app on a fake network, with the notices that it has shown. */
export function openLearningApp(routes: Record<string, unknown> = {}) {
  const net = fakeNetwork({ 'POST /api/yorun/answer': {}, 'POST /api/yorun/confirm-mastery': {}, ...routes })
  const app = createLearningApp(net.network)
  const notices: string[] = []
  const { showXpToast } = app.toasts
  app.toasts.showXpToast = (message) => {
    notices.push(message)
    showXpToast(message)
  }
  const sounds = vi.spyOn(app.rewards, 'playGameSfx')
  app.settle()

  return {
    ...net,
    app,
    notices,
    sounds: () => sounds.mock.calls.flat(),
    open(chapterId: string, tab: StudentTab = 'practice') {
      app.navigation.selectChapter(chapterId, tab)
      notices.length = 0
    },
    /** Answers the question on show, again and again. */
    answer(isRight: boolean, times = 1) {
      for (let time = 0; time < times; time++) {
        const question = app.game.shownQuestion()!
        app.game.submitAnswer(question.id, isRight ? question.correct : 'none')
        if (time < times - 1) app.game.repeatSameQuestion()
      }
    },
    shownId: () => app.game.shownQuestion()?.id,
  }
}

export function rememberPair(id = 'dev_a', token = 'secret') {
  localStorage.setItem('tovin_device_id', id)
  localStorage.setItem('tovin_device_token', token)
}

export const letIn = { 'GET /api/auth/check': () => approved }
