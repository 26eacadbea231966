import type { LessonQuestion } from '../content/records'
import type { LearningApp } from '../learningApp'
import { getActiveChapter, questionsOf } from '../places/whereabouts'
import { afterAct } from '../progress/mastery'
import type { QuestionProgress } from '../progress/records'
import { filters, type PracticeFilter } from './filters'

const AUTO_READ_AFTER_MS = 120

export interface QuestionGame {
  /** The chapter's questions that the filter keeps, or all when it keeps none; the one on show always stays among them. */
  getChapterQuestions(chapterId: string): LessonQuestion[]
  shownQuestion(): LessonQuestion | undefined
  /** The place of the question on show among all of its chapter. */
  placeInChapter(): number
  /** Puts a question on show, unanswered. */
  show(question: LessonQuestion | undefined, direction: 'next' | 'prev'): void
  /** The same by its place among all of its chapter. One that only the server knows comes on show when it is there. */
  showPlace(place: number): void
  /** Finds the question on show again after a change, or shows the first one. */
  keepQuestionInPlace(): void
  submitAnswer(questionId: string, optionId: string): void
  nextSmartQuestion(): void
  prevQuestion(): void
  repeatSameQuestion(): void
  setPracticeFilter(filter: PracticeFilter): void
  toggleHint(): void
  reviewInBothLanguages(isOn: boolean): void
  toggleAutoTtsGr(): void
  confirmMastery(questionId: string, learned: boolean): void
  closeCelebrationAndRepeat(): void
  closeCelebrationAndNext(): void
}

export function createQuestionGame(app: LearningApp): QuestionGame {
  const { state } = app

  /** The place of a question that the child has left off at, and that is not here yet. */
  let awaited: number | null = null

  const allOf = (chapterId: string) => questionsOf(state, chapterId)
  const activeChapterId = () => getActiveChapter(state)?.id ?? ''

  function filtered(chapterId: string, shownId: string | null): LessonQuestion[] {
    const all = allOf(chapterId)
    const isKept = filters[state.practiceFilter]
    const fitting = all.filter((one) => isKept(app.store.getQState(one.id), one))
    const list = fitting.length > 0 ? fitting : all
    return all.filter((one) => one.id === shownId || list.includes(one))
  }

  const getChapterQuestions = (chapterId: string) => filtered(chapterId, state.shownQuestionId)
  const shownQuestion = () => getChapterQuestions(activeChapterId())[state.activeQuestionIndex]
  const placeInChapter = () =>
    Math.max(
      0,
      allOf(activeChapterId()).findIndex(({ id }) => id === state.shownQuestionId),
    )

  function keepQuestionInPlace() {
    if (awaited !== null && allOf(activeChapterId())[awaited]) return showPlace(awaited)
    const questions = getChapterQuestions(activeChapterId())
    const place = questions.findIndex(({ id }) => id === state.shownQuestionId)
    if (place < 0 && state.activeQuestionIndex >= questions.length) state.activeQuestionIndex = 0
    if (place >= 0) state.activeQuestionIndex = place
    state.shownQuestionId = questions[state.activeQuestionIndex]?.id ?? null
  }

  function clearAnswer() {
    state.selectedOption = null
    state.answeredCurrent = false
    state.showTrHintInStage2 = false
  }

  function show(question: LessonQuestion | undefined, direction: 'next' | 'prev') {
    awaited = null
    clearAnswer()
    state.reviewBilingualOverride = false
    state.lastQuestionSlideDir = direction
    state.shownQuestionId = question?.id ?? null
    state.activeQuestionIndex = 0
    keepQuestionInPlace()
  }

  function showPlace(place: number) {
    const question = allOf(activeChapterId())[place]
    show(question, 'next')
    if (!question) awaited = place
  }

  /**
   * The others that the filter keeps, in the order in which one comes to them, and then the one on show, if it still
   * belongs to them.
   */
  function ahead(direction: 'next' | 'prev'): LessonQuestion[] {
    const all = allOf(activeChapterId())
    const list = new Set(filtered(activeChapterId(), null))
    const here = placeInChapter()
    const onward = [...all.slice(here + 1), ...all.slice(0, here)]
    if (direction === 'prev') onward.reverse()
    return [...onward, ...all.slice(here, here + 1)].filter((question) => list.has(question))
  }

  function moveTo(question: LessonQuestion | undefined, direction: 'next' | 'prev') {
    show(question, direction)
    app.rewards.recordStudyCheckpoint()
    app.settle()
    maybeAutoSpeakStage2Question()
  }

  function nextSmartQuestion() {
    app.speech.stopAllAudio()
    const questions = ahead('next')
    if (questions.length === 0) return
    moveTo(questions.find(({ id }) => !app.store.getQState(id).mastered) ?? questions[0], 'next')
  }

  function prevQuestion() {
    app.speech.stopAllAudio()
    const questions = ahead('prev')
    if (questions.length > 0) moveTo(questions[0], 'prev')
  }

  function repeatSameQuestion() {
    app.speech.stopAllAudio()
    clearAnswer()
    app.settle()
    maybeAutoSpeakStage2Question()
  }

  function maybeAutoSpeakStage2Question() {
    const isWanted = app.store.getGamification().auto_tts_gr
    const question = shownQuestion()
    if (!isWanted || !question || state.panelMode === 'parent' || state.studentTab !== 'practice') return
    const isStillWanted = app.speech.holdPlace()
    setTimeout(() => {
      if (isStillWanted()) void app.speech.speakText(question.q_gr, 'el')
    }, AUTO_READ_AFTER_MS)
  }

  /** The order counts: points and badges are told as they stood before this answer, and its own come with `settle`. */
  function submitAnswer(questionId: string, optionId: string) {
    if (state.answeredCurrent) return
    const question = getChapterQuestions(activeChapterId()).find(({ id }) => id === questionId)
    if (!question) return
    awaited = null
    const isCorrect = optionId === question.correct
    state.selectedOption = optionId
    state.answeredCurrent = true
    state.lastAnswerCorrect = isCorrect

    const record = app.store.getGamification()
    const before = app.store.getQState(questionId)
    const answer = { question_id: questionId, is_correct: isCorrect, stage: before.stage, at: app.reports.moment() }
    const after = afterAct(before, answer)
    record.combo = isCorrect ? record.combo + 1 : 0
    if (isCorrect) {
      record.best_combo = Math.max(record.best_combo, record.combo)
      record.today_correct++
      reward(question, before, after, record.combo)
    } else {
      state.reviewBilingualOverride = false
      app.rewards.playGameSfx('wrong')
    }
    state.progress.questions[questionId] = after

    app.rewards.recordStudyCheckpoint()
    app.store.saveLocalProgress()
    app.settle()
    app.reports.answer({ ...answer, selected_option: optionId })
  }

  function reward(question: LessonQuestion, before: QuestionProgress, after: QuestionProgress, combo: number) {
    const { awardXp, playGameSfx } = app.rewards
    const extra = combo >= 3 ? 5 : 0
    if (before.mastered) {
      playGameSfx('correct')
      awardXp(10, 'Tekrar Doğru Cevap')
    } else if (after.mastered) {
      state.pendingCelebration = { type: 'mastered', question }
      playGameSfx('mastered')
      awardXp(95, '👑 ÖĞRENİLDİ! (5/5 Tek Dilli Yunanca Tamamlandı!)')
    } else if (before.stage === 2) {
      playGameSfx('correct')
      awardXp(20 + extra, `🇬🇷 Yunanca Doğru Cevap (${after.greek_streak}/5)`)
    } else if (after.stage === 2) {
      state.reviewBilingualOverride = false
      state.showTrHintInStage2 = false
      state.pendingCelebration = { type: 'stage2', question }
      playGameSfx('stage2')
      awardXp(50, '1. Aşama (5/5) Tamam! 🇬🇷 Tek Dilli Aşama Açıldı!')
    } else {
      playGameSfx('correct')
      awardXp(10 + extra, `Doğru Cevap (${after.bilingual_streak}/5 İki Dilli)`)
    }
  }

  function confirmMastery(questionId: string, learned: boolean) {
    app.store.followOtherTabs()
    const decision = { question_id: questionId, learned, at: app.reports.moment() }
    state.progress.questions[questionId] = afterAct(app.store.getQState(questionId), decision)
    app.store.saveLocalProgress()
    app.reports.decision(decision)
    if (learned) closeCelebrationAndNext()
    else closeCelebrationAndRepeat()
  }

  function closeCelebrationAndNext() {
    state.pendingCelebration = null
    nextSmartQuestion()
  }

  /** The arrow keys lead on behind the dialog, too: what comes again is the question that it speaks of. */
  function closeCelebrationAndRepeat() {
    const question = state.pendingCelebration?.question
    state.pendingCelebration = null
    if (question && question.id !== state.shownQuestionId) show(question, 'prev')
    repeatSameQuestion()
  }

  function setPracticeFilter(filter: PracticeFilter) {
    awaited = null
    state.practiceFilter = filter
    state.shownQuestionId = null
    state.activeQuestionIndex = 0
    state.answeredCurrent = false
    app.settle()
  }

  function toggleHint() {
    state.showTrHintInStage2 = !state.showTrHintInStage2
    app.settle()
  }

  function reviewInBothLanguages(isOn: boolean) {
    state.reviewBilingualOverride = isOn
    app.settle()
  }

  function toggleAutoTtsGr() {
    const record = app.store.getGamification()
    record.auto_tts_gr = !record.auto_tts_gr
    app.store.saveLocalProgress()
    app.settle()
    app.toasts.showXpToast(record.auto_tts_gr ? '🎧 Otomatik Yunanca Soru Okuma Açık' : '🎧 Otomatik Okuma Kapalı')
  }

  return {
    getChapterQuestions,
    shownQuestion,
    placeInChapter,
    show,
    showPlace,
    keepQuestionInPlace,
    submitAnswer,
    nextSmartQuestion,
    prevQuestion,
    repeatSameQuestion,
    setPracticeFilter,
    toggleHint,
    reviewInBothLanguages,
    toggleAutoTtsGr,
    confirmMastery,
    closeCelebrationAndRepeat,
    closeCelebrationAndNext,
  }
}
