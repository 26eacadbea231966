// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { openLearningApp } from '../../../../tests/support/openLearningApp'
import { INITIAL_CURRICULUM } from '../content/curriculum'
import { buildChapterStoryDeck } from '../content/deck'

beforeEach(() => localStorage.clear())

it('stops at the ends of a deck, and counts each card once', () => {
  const { app, open, notices } = openLearningApp()
  open('hist-ch1', 'lesson')
  app.navigation.stepLessonCard(-1)
  const last = buildChapterStoryDeck(INITIAL_CURRICULUM.subjects[0]!.chapters[0]).length - 1
  app.navigation.goToLessonCard(99)
  app.navigation.stepLessonCard(1)
  expect(app.state.activeCardIndex).toBe(last)
  expect(notices).toEqual(['✨ +10 XP • Konu Kartı İncelendi'])
  expect(Object.keys(app.state.progress.gamification.cards_read)).toEqual(['hist-ch1:0', `hist-ch1:${last}`])
})

it('keeps the activity when the subject changes, and begins there anew', () => {
  const { app, open } = openLearningApp()
  open('hist-ch3', 'vocab')
  app.navigation.goToVocabCard(2)
  app.navigation.selectSubject('math')
  expect(app.state).toMatchObject({ studentTab: 'vocab', activeChapterId: 'math-ch1', activeVocabIndex: 0 })
})

it('counts nothing for the child that a parent chooses in the panel', () => {
  const { app, open } = openLearningApp()
  open('hist-ch3', 'lesson')
  app.state.panelMode = 'parent'
  app.navigation.selectSubject('math')
  const { cards_read, last_location } = app.state.progress.gamification
  expect([Object.keys(cards_read), last_location?.chapterId]).toEqual([['hist-ch3:0'], 'hist-ch3'])
})

it('takes the child back to the very question, although she had filtered the list', () => {
  const { app, open, shownId } = openLearningApp()
  open('hist-ch1')
  app.state.progress.questions['q-ch1-07'] = { ...app.store.getQState('q-ch1-07'), stage: 2 }
  app.game.setPracticeFilter('stage2')
  app.navigation.goToQuestionIndex(0)
  expect(shownId()).toBe('q-ch1-07')

  const later = openLearningApp()
  expect(later.app.state.activeChapterId).toBe('hist-ch1')
  later.app.navigation.resumeLastLocation()
  expect([later.app.state.studentTab, later.shownId()]).toEqual(['practice', 'q-ch1-07'])
})

it('comes back to the question game where nothing was studied yet', () => {
  const { app } = openLearningApp()
  app.navigation.resumeLastLocation()
  expect(app.state).toMatchObject({ studentTab: 'practice', activeChapterId: 'hist-ch1' })
})

it('leads to the question that is closest to its next step', () => {
  const { app, shownId } = openLearningApp()
  const set = (id: string, streak: number) => (app.state.progress.questions[id] = { streak } as never)
  set('q-ch1-02', 4)
  app.navigation.jumpToSmartTargetQuestion()
  expect(shownId()).toBe('q-ch1-02')
  set('q-math-01', 5)
  set('q-env-01', 5)
  app.navigation.jumpToSmartTargetQuestion()
  expect([shownId(), app.state.activeSubjectId]).toEqual(['q-math-01', 'math'])
  for (const { id } of app.state.questions) app.state.progress.questions[id] = { mastered: true } as never
  app.navigation.jumpToSmartTargetQuestion()
  expect(shownId()).toBe('q-ch1-01')
})

it('asks for a parent before it shows their panel', () => {
  const { app } = openLearningApp()
  app.state.currentUser = { ...app.state.publicProfiles[0]! }
  app.navigation.setPanelMode('parent')
  expect(app.state).toMatchObject({
    panelMode: 'student',
    authModalOpen: true,
    authModalReason: 'parent_upgrade',
    authSelectedUsername: 'talvia',
  })
})
