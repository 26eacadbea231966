import { inject, type InjectionKey } from 'vue'
import type { Server } from '@/platform/server'
import type { DeviceAccess } from './access/deviceAccess'
import type { SignIn } from './access/signIn'
import type { Lightbox } from './pictures/lightbox'
import type { ParentDesk } from './parent/parentDesk'
import type { Navigation } from './places/navigation'
import type { ProgressStore } from './progress/progressStore'
import type { Reports } from './progress/reports'
import type { QuestionGame } from './questions/questionGame'
import type { Rewards } from './rewards/rewards'
import type { Toasts } from './frame/toasts'
import type { Speech } from './speech/speech'
import type { LearningAppState } from './state'
import type { SelfUpdate } from './updates/selfUpdate'

/** All rooms of the learning app. They reach each other through this record, when they are called. */
export interface LearningApp {
  state: LearningAppState
  /**
   * Follows every change: gives out what the change has earned, begins a new day when there is one, and brings the
   * screen in order. Components only read.
   */
  settle(): void
  server: Server
  store: ProgressStore
  reports: Reports
  toasts: Toasts
  rewards: Rewards
  speech: Speech
  game: QuestionGame
  navigation: Navigation
  device: DeviceAccess
  signIn: SignIn
  updates: SelfUpdate
  parent: ParentDesk
  lightbox: Lightbox
}

export const learningAppKey: InjectionKey<LearningApp> = Symbol('learning app')

export const useLearningApp = () => inject(learningAppKey)!
