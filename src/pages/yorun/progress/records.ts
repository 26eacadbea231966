/** How far one question has come; always read through `normalizeQState`. */
export interface QuestionProgress {
  /** 1: shown in Turkish and Greek; 2: in Greek alone. */
  stage: 1 | 2
  bilingual_streak: number
  greek_streak: number
  /** Both streaks together, from 0 to 10. */
  streak: number
  total_correct: number
  total_wrong: number
  mastered: boolean
  awaiting_mastery_confirm: false
  /** In epoch seconds; 0 when it was never answered. */
  last_answered_at: number
}

interface Act {
  question_id: string
  /** In epoch seconds with their fraction: no two are equal, so each can be told from all others. */
  at: number
}

export interface Answer extends Act {
  is_correct: boolean
  /** The stage in which the question was shown. Older pages don't say. */
  stage?: 1 | 2
}

/** The child says of a question just learned whether she knows it, or wants two more rounds. */
export interface Decision extends Act {
  learned: boolean
}

export type StudentTab = 'lesson' | 'vocab' | 'practice' | 'exam19' | 'vase' | 'journey'

/** Where the child studied last. */
export interface StudyLocation {
  subjectId: string
  chapterId: string
  tab: StudentTab
  cardIndex: number
  vocabIndex: number
  /** The question's place among all of its chapter, whatever was filtered. */
  questionIndex: number
  /** In epoch seconds. */
  updatedAt: number
}

export interface GamificationState {
  /** Follows from everything else; kept because older pages compare by it. */
  xp: number
  combo: number
  best_combo: number
  daily_streak: number
  today_correct: number
  daily_goal: number
  tts_listen_count: number
  sound_fx: boolean
  auto_tts_gr: boolean
  /** Cards and words that were seen: "chapter:index". */
  cards_read: Record<string, true>
  vocab_read: Record<string, true>
  /** Ids in the order in which they were earned. */
  badges: string[]
  /** YYYY-MM-DD on this tablet's calendar. */
  last_study_date?: string
  last_location?: StudyLocation
  /** When a parent last began anew, in epoch seconds: what is older doesn't count. It travels with each report. */
  reset_at?: number
}

export interface LearnerProgress {
  questions: Record<string, QuestionProgress>
  gamification: GamificationState
}

/** What storage or the server hold: perhaps older, perhaps incomplete. */
export interface StoredProgress {
  questions?: Record<string, Partial<QuestionProgress>>
  gamification?: Partial<GamificationState>
}
