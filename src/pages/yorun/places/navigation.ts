import { mayEnterParentPanel } from '../access/records'
import type { LearningApp } from '../learningApp'
import type { StudentTab, StudyLocation } from '../progress/records'
import { findTargetQuestion } from '../questions/filters'
import { activeDeck, getActiveChapter, getActiveSubject, notebookQuestions } from './whereabouts'

export interface Navigation {
  canAccessParentPanel(): boolean
  setPanelMode(mode: 'student' | 'parent'): void
  selectSubject(id: string): void
  selectChapter(id: string, tab?: StudentTab): void
  setStudentTab(tab: StudentTab): void
  goToLessonCard(index: number): void
  stepLessonCard(delta: number): void
  goToVocabCard(index: number): void
  stepVocabCard(delta: number): void
  goToExam19Card(index: number): void
  stepExam19Card(delta: number): void
  goToQuestionIndex(index: number): void
  resumeLastLocation(): void
  jumpToSmartTargetQuestion(): void
  /** Shows a place that was remembered, without counting it as a visit. */
  restorePlace(place: Partial<StudyLocation>): void
  /** Brings back to its beginning what points beyond its list. */
  keepCardsInRange(): void
}

type CardIndex = 'activeCardIndex' | 'activeVocabIndex' | 'activeExam19Index'

export function createNavigation(app: LearningApp): Navigation {
  const { state } = app

  const lengthOf: Record<CardIndex, () => number> = {
    activeCardIndex: () => activeDeck(state).length,
    activeVocabIndex: () => getActiveChapter(state)?.vocab.length ?? 0,
    activeExam19Index: () => notebookQuestions(state).length,
  }
  const within = (index: number, length: number) => Math.min(Math.max(index, 0), length - 1)

  /** Every move silences what is being read, changes the place, remembers it and brings the screen in order. */
  function move(change: () => void) {
    app.speech.stopAllAudio()
    change()
    app.rewards.recordStudyCheckpoint()
    app.settle()
  }

  function beginChapter() {
    state.activeCardIndex = 0
    state.activeVocabIndex = 0
    state.activeExam19Index = 0
    app.game.show(undefined, 'next')
  }

  function showAgain() {
    app.game.show(app.game.shownQuestion(), 'next')
  }

  const canAccessParentPanel = () => mayEnterParentPanel(state.currentUser)

  function setPanelMode(mode: 'student' | 'parent') {
    if (mode === 'parent' && !canAccessParentPanel()) return app.signIn.openAuthModal('parent_upgrade')
    state.panelMode = mode
    app.settle()
  }

  const selectSubject = (id: string) =>
    move(() => {
      state.activeSubjectId = id
      state.activeChapterId = getActiveSubject(state).chapters[0]?.id ?? state.activeChapterId
      beginChapter()
    })

  const selectChapter = (id: string, tab = state.studentTab) =>
    move(() => {
      state.activeChapterId = id
      state.studentTab = tab
      beginChapter()
    })

  const setStudentTab = (tab: StudentTab) =>
    move(() => {
      state.studentTab = tab
      state.activeCardIndex = 0
      state.activeVocabIndex = 0
      state.activeExam19Index = 0
      showAgain()
    })

  function goTo(cards: CardIndex, index: number) {
    app.speech.stopAllAudio()
    const length = lengthOf[cards]()
    if (length === 0) return
    state[cards] = within(index, length)
    if (cards !== 'activeExam19Index') app.rewards.recordStudyCheckpoint()
    app.settle()
  }
  const step = (cards: CardIndex, delta: number) => {
    if (lengthOf[cards]() > 0) goTo(cards, state[cards] + delta)
  }

  function goToQuestionIndex(index: number) {
    const questions = app.game.getChapterQuestions(getActiveChapter(state)?.id ?? '')
    if (questions.length === 0) return app.speech.stopAllAudio()
    const place = within(index, questions.length)
    move(() => app.game.show(questions[place], place >= state.activeQuestionIndex ? 'next' : 'prev'))
  }

  function restorePlace({ subjectId, chapterId, tab, cardIndex, vocabIndex, questionIndex }: Partial<StudyLocation>) {
    state.activeSubjectId = subjectId || 'history'
    state.activeChapterId = chapterId || state.activeChapterId
    state.studentTab = tab || state.studentTab
    state.activeCardIndex = cardIndex || 0
    state.activeVocabIndex = vocabIndex || 0
    app.game.showPlace(questionIndex || 0)
  }

  function resumeLastLocation() {
    const place = app.store.getGamification().last_location
    if (place?.chapterId)
      restorePlace({ ...place, tab: !place.tab || place.tab === 'journey' ? 'practice' : place.tab })
    else {
      state.studentTab = 'practice'
      showAgain()
    }
    app.settle()
  }

  function jumpToSmartTargetQuestion() {
    app.speech.stopAllAudio()
    const target = findTargetQuestion(state.questions, app.store.getQState) ?? state.questions[0]
    if (!target) return
    move(() => {
      state.activeSubjectId = target.subject_id || 'history'
      state.activeChapterId = target.chapter_id
      state.studentTab = 'practice'
      state.practiceFilter = 'all'
      app.game.show(target, 'next')
    })
  }

  function keepCardsInRange() {
    for (const cards of Object.keys(lengthOf) as CardIndex[]) if (state[cards] >= lengthOf[cards]()) state[cards] = 0
  }

  return {
    canAccessParentPanel,
    setPanelMode,
    selectSubject,
    selectChapter,
    setStudentTab,
    goToLessonCard: (index) => goTo('activeCardIndex', index),
    stepLessonCard: (delta) => step('activeCardIndex', delta),
    goToVocabCard: (index) => goTo('activeVocabIndex', index),
    stepVocabCard: (delta) => step('activeVocabIndex', delta),
    goToExam19Card: (index) => goTo('activeExam19Index', index),
    stepExam19Card: (delta) => step('activeExam19Index', delta),
    goToQuestionIndex,
    resumeLastLocation,
    jumpToSmartTargetQuestion,
    restorePlace,
    keepCardsInRange,
  }
}
