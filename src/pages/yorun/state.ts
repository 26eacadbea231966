import { markRaw, reactive, shallowReactive } from 'vue'
import {
  DEFAULT_PUBLIC_PROFILES,
  type AuthModalReason,
  type DeviceAuthStatus,
  type UserAccount,
} from './access/records'
import { INITIAL_CURRICULUM } from './content/curriculum'
import { INITIAL_QUESTIONS } from './content/questions/bank'
import type { Curriculum, LessonQuestion, StudyResource } from './content/records'
import { INITIAL_RESOURCES } from './content/resources'
import type { LearnerProgress, StudentTab } from './progress/records'
import type { PracticeFilter } from './questions/filters'
import { fillDefaults } from './rewards/gamification'
import type { MotifId } from './vase/motifs'

export interface PendingCelebration {
  type: 'stage2' | 'mastered'
  question: LessonQuestion
}

/**
 * The whole app in one record. Its lists and records are replaced, never changed inside; only `progress` follows every
 * change within.
 */
export interface LearningAppState {
  curriculum: Curriculum
  questions: LessonQuestion[]
  resources: StudyResource[]
  progress: LearnerProgress

  panelMode: 'student' | 'parent'
  activeSubjectId: string
  activeChapterId: string
  studentTab: StudentTab
  activeCardIndex: number
  activeVocabIndex: number
  activeExam19Index: number

  practiceFilter: PracticeFilter
  /** The place of the question on show in the filtered list. */
  activeQuestionIndex: number
  /** It stays on show, whatever an answer or the server changes about the list, until somebody moves on. */
  shownQuestionId: string | null
  lastQuestionSlideDir: 'next' | 'prev'
  selectedOption: string | null
  answeredCurrent: boolean
  lastAnswerCorrect: boolean | null
  showTrHintInStage2: boolean
  reviewBilingualOverride: boolean
  pendingCelebration: PendingCelebration | null

  /** From the neck of the vase to its foot. */
  vasePatterns: MotifId[]

  currentUser: UserAccount | null
  userToken: string
  publicProfiles: UserAccount[]
  authModalOpen: boolean
  authModalReason: AuthModalReason
  authSelectedUsername: string
  authPinInput: string
  authErrorMsg: string
  showPasswordText: boolean
  /** A sign-in is on its way. */
  authSubmitting: boolean

  deviceAuthStatus: DeviceAuthStatus
  deviceId: string
  deviceToken: string
  deviceName: string
  deviceDesc: string
  deviceErrorMsg: string
  deviceSubmitting: boolean
  deviceExpired: boolean

  versionInfo: { ui_hash: string | null; data_hash: string | null }
  apkUpdating: boolean
}

export const emptyProgress = (): LearnerProgress => reactive({ questions: {}, gamification: fillDefaults({}) })

export const initialState = (): LearningAppState =>
  shallowReactive({
    curriculum: markRaw(INITIAL_CURRICULUM),
    questions: INITIAL_QUESTIONS,
    resources: INITIAL_RESOURCES,
    progress: emptyProgress(),
    panelMode: 'student',
    activeSubjectId: 'history',
    activeChapterId: 'hist-ch1',
    studentTab: 'lesson',
    activeCardIndex: 0,
    activeVocabIndex: 0,
    activeExam19Index: 0,
    practiceFilter: 'all',
    activeQuestionIndex: 0,
    shownQuestionId: null,
    lastQuestionSlideDir: 'next',
    selectedOption: null,
    answeredCurrent: false,
    lastAnswerCorrect: null,
    showTrHintInStage2: false,
    reviewBilingualOverride: false,
    pendingCelebration: null,
    vasePatterns: ['meander', 'triangles', 'circles', 'rhombuses'],
    currentUser: null,
    userToken: '',
    publicProfiles: DEFAULT_PUBLIC_PROFILES,
    authModalOpen: false,
    authModalReason: 'login',
    authSelectedUsername: 'lomi',
    authPinInput: '',
    authErrorMsg: '',
    showPasswordText: false,
    authSubmitting: false,
    deviceAuthStatus: 'checking',
    deviceId: '',
    deviceToken: '',
    deviceName: '',
    deviceDesc: '',
    deviceErrorMsg: '',
    deviceSubmitting: false,
    deviceExpired: false,
    versionInfo: { ui_hash: null, data_hash: null },
    apkUpdating: false,
  })
