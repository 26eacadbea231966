import { reactive } from 'vue'
import { localStore } from '@/platform/storage'
import type { LessonQuestion, StudyResource } from '../content/records'
import { INITIAL_QUESTIONS } from '../content/questions/bank'
import type { LearningApp } from '../learningApp'
import { computeXpBreakdown, type XpBreakdown } from '../rewards/xp'
import { emptyProgress } from '../state'
import { beginDay, dateText, fillDefaults } from '../rewards/gamification'
import { normalizeQState } from './mastery'
import { mergeProgress, resetOf } from './merge'
import type { GamificationState, QuestionProgress, StoredProgress } from './records'
import { keepSeenSince } from './seen'

const PROGRESS_KEY = 'tovin_yorun_progress_v1'

interface CurriculumReply {
  questions?: LessonQuestion[]
  resources?: StudyResource[]
  progress?: StoredProgress
}

export interface ProgressStore {
  /** A copy: whoever changes it puts it back. */
  getQState(questionId: string): QuestionProgress
  /** The record itself, brought up to today. */
  getGamification(): GamificationState
  getTodayDateStr(): string
  xpBreakdown(): XpBreakdown
  saveLocalProgress(): void
  /** Takes in what another tab has stored since. */
  followOtherTabs(): void
  syncFromServer(): Promise<void>
  /** Syncs unless it has worked once since the page began. */
  syncAtLeastOnce(): Promise<void>
  /** What the server was asked before now belongs to the past: its reply is dropped. */
  outdateReplies(): void
  /** Begins anew, from this time on (in epoch seconds). */
  clear(resetAt: number): void
}

const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null

export function createProgressStore(app: LearningApp): ProgressStore {
  const { state } = app
  /** Raised by each change that the server may not know of in a reply on its way. */
  let era = 0
  let hasSynced = false
  /** The stored text as this tab knows it. */
  let known: string | null

  load()

  function load() {
    known = localStore.read(PROGRESS_KEY)
    const stored = localStore.readJson<StoredProgress>(PROGRESS_KEY)
    if (!isRecord(stored)) return
    state.progress = reactive({
      questions: isRecord(stored.questions) ? (stored.questions as Record<string, QuestionProgress>) : {},
      gamification: fillDefaults(isRecord(stored.gamification) ? stored.gamification : {}),
    })
  }

  const getQState = (questionId: string) => normalizeQState(state.progress.questions[questionId])
  const getTodayDateStr = () => dateText(new Date())
  const xpBreakdown = () => computeXpBreakdown(state.progress, state.questions, state.curriculum)

  function saveLocalProgress() {
    followOtherTabs()
    localStore.writeJson(PROGRESS_KEY, state.progress)
    known = localStore.read(PROGRESS_KEY)
  }

  function followOtherTabs() {
    const text = localStore.read(PROGRESS_KEY)
    if (text === known) return
    known = text
    const stored = localStore.readJson<StoredProgress>(PROGRESS_KEY)
    if (isRecord(stored)) merge(stored)
  }

  function merge(copy: StoredProgress) {
    const resetAt = resetOf(state.progress.gamification)
    state.progress = reactive(mergeProgress(state.progress, copy))
    const { gamification } = state.progress
    if (resetOf(gamification) !== resetAt) {
      keepSeenSince(resetOf(gamification), gamification)
      state.pendingCelebration = null
    }
    app.rewards.forgetLevel()
  }

  function getGamification() {
    followOtherTabs()
    const record = fillDefaults(state.progress.gamification)
    beginDay(record, getTodayDateStr())
    record.xp = xpBreakdown().totalEarnedXp
    return record
  }

  async function syncFromServer(): Promise<void> {
    await app.reports.send()
    const startedIn = era
    const told = app.reports.count()
    const { ok, body } = await app.server.get<CurriculumReply>('/api/yorun/curriculum')
    if (era !== startedIn || !ok || !isRecord(body)) return
    // What the child did meanwhile is not in this reply, and the server's record would win over it.
    if (app.reports.count() !== told) return syncFromServer()
    hasSynced = true
    adopt(body)
    app.settle()
  }

  function adopt({ questions, resources, progress }: CurriculumReply) {
    if (Array.isArray(questions) && questions.length > 0) {
      const own = new Set(INITIAL_QUESTIONS.map(({ id }) => id))
      state.questions = [...INITIAL_QUESTIONS, ...questions.filter(({ id }) => id && !own.has(id))]
    }
    if (Array.isArray(resources)) state.resources = resources
    if (!isRecord(progress)) return
    getGamification()
    merge(progress)
    saveLocalProgress()
  }

  const outdateReplies = () => void era++

  function clear(resetAt: number) {
    outdateReplies()
    state.progress = emptyProgress()
    state.progress.gamification.reset_at = resetAt
    saveLocalProgress()
  }

  return {
    getQState,
    getGamification,
    getTodayDateStr,
    xpBreakdown,
    saveLocalProgress,
    followOtherTabs,
    syncFromServer,
    syncAtLeastOnce: async () => (hasSynced ? undefined : syncFromServer()),
    outdateReplies,
    clear,
  }
}
