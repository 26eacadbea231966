import type { LessonQuestion } from '../content/records'
import { normalizeQState } from '../progress/mastery'
import type { GamificationState, LearnerProgress, QuestionProgress } from '../progress/records'

export interface BadgeDefinition {
  id: string
  icon: string
  title_tr: string
  desc_tr: string
  xpBonus: number
  isEarned(standing: Standing): boolean
}

interface Standing {
  play: GamificationState
  all: QuestionProgress[]
  /** The chapter has questions, and all of them are learned. */
  isLearned(chapterId: string): boolean
}

export const YORUN_BADGES: BadgeDefinition[] = [
  {
    id: 'first_step',
    icon: '🎯',
    title_tr: 'İlk Kıvılcım',
    desc_tr: 'İlk soruyu doğru cevapla',
    xpBonus: 20,
    isEarned: ({ all }) => all.some((question) => question.total_correct > 0),
  },
  {
    id: 'stage2_unlock',
    icon: '🌉',
    title_tr: 'İki Dilli Köprü Ustası',
    desc_tr: 'Bir soruda 5/5 doğru yaparak 2. Aşama (Tek Dilli Yunanca) kilidini aç',
    xpBonus: 40,
    isEarned: ({ all }) => all.some((question) => question.stage === 2),
  },
  {
    id: 'first_mastery',
    icon: '🇬🇷',
    title_tr: 'Yunanca Fatihi',
    desc_tr: 'Tek dilli Yunanca aşamasında da 5/5 yaparak ilk soruyu "Öğrenildi" yap',
    xpBonus: 60,
    isEarned: ({ all }) => all.some((question) => question.mastered),
  },
  {
    id: 'combo_5',
    icon: '⚡',
    title_tr: 'Hızlı Zihin (5x Kombo)',
    desc_tr: 'Hiç hata yapmadan üst üste 5 doğru cevap ver',
    xpBonus: 30,
    isEarned: ({ play }) => play.best_combo >= 5,
  },
  {
    id: 'combo_10',
    icon: '🔥',
    title_tr: 'Yenilmez Seri (10x Kombo)',
    desc_tr: 'Hiç hata yapmadan üst üste 10 doğru cevap ver',
    xpBonus: 60,
    isEarned: ({ play }) => play.best_combo >= 10,
  },
  {
    id: 'audio_explorer',
    icon: '🎧',
    title_tr: 'Telaffuz Avcısı',
    desc_tr: '15 kez sesli dinleme özelliğini kullanarak telaffuz çalış',
    xpBonus: 30,
    isEarned: ({ play }) => play.tts_listen_count >= 15,
  },
  {
    id: 'daily_hero',
    icon: '🌟',
    title_tr: 'Günlük Hedef Kahramanı',
    desc_tr: 'Bir günde 15 doğru cevap hedefini tamamla',
    xpBonus: 50,
    isEarned: ({ play }) => play.today_correct >= (play.daily_goal || 15),
  },
  {
    id: 'ch1_master',
    icon: '⚔️',
    title_tr: 'Sparta & Dor Uzmanı',
    desc_tr: '1. Bölümdeki tüm soruları iki aşamalı olarak öğren',
    xpBonus: 100,
    isEarned: ({ isLearned }) => isLearned('hist-ch1'),
  },
  {
    id: 'ch2_3_master',
    icon: '⛵',
    title_tr: 'Ege & Olimpos Yorunsi',
    desc_tr: '2. veya 3. Bölümdeki tüm soruları öğren',
    xpBonus: 100,
    isEarned: ({ isLearned }) => isLearned('hist-ch2') || isLearned('hist-ch3'),
  },
  {
    id: 'exam_ready',
    icon: '👑',
    title_tr: '19/10 Sınav Şampiyonu',
    desc_tr: 'Tüm bölümlerdeki soruları "Öğrenildi" seviyesine ulaştır',
    xpBonus: 230,
    isEarned: ({ all }) => all.length > 0 && all.every((question) => question.mastered),
  },
]

/** The badges that the child has just earned, in the table's order. A badge once earned stays. */
export function newBadges(progress: LearnerProgress, questions: readonly LessonQuestion[]): BadgeDefinition[] {
  const read = ({ id }: LessonQuestion) => normalizeQState(progress.questions[id])
  const isLearned = (chapterId: string) => {
    const chapter = questions.filter((question) => question.chapter_id === chapterId)
    return chapter.length > 0 && chapter.every((question) => read(question).mastered)
  }
  const standing = { play: progress.gamification, all: questions.map(read), isLearned }
  const owned = new Set(progress.gamification.badges)
  return YORUN_BADGES.filter((badge) => !owned.has(badge.id) && badge.isEarned(standing))
}
