import type { LearningApp } from '../learningApp'
import { getActiveChapter } from '../places/whereabouts'
import { noteSeen } from '../progress/seen'
import { newBadges } from './badges'
import { getLevelInfo } from './levels'
import { playNotes, type GameSound } from './sounds'

export interface Rewards {
  /** Gives every badge that is earned by now, and says so a little later. */
  evaluateBadges(): void
  /** Says what an action was worth. The amount is only shown: the points follow from the progress. */
  awardXp(amount: number, text: string): void
  /** Says when a higher level is reached than was known. */
  announceLevel(): void
  /** What was loaded, merged or reset is nothing to cheer: the next level counts from here. */
  forgetLevel(): void
  playGameSfx(sound: GameSound): void
  /** Marks the card on show as seen, and remembers the place. */
  recordStudyCheckpoint(): void
  toggleSoundFx(): void
}

export function createRewards(app: LearningApp): Rewards {
  const { state } = app
  let knownLevel: number | null = null

  function evaluateBadges() {
    const earned = newBadges(state.progress, state.questions)
    const record = state.progress.gamification
    if (earned.length > 0) record.badges.push(...earned.map(({ id }) => id))
    record.xp = app.store.xpBreakdown().totalEarnedXp
    for (const [place, { icon, title_tr, xpBonus }] of earned.entries())
      setTimeout(
        () => app.toasts.showXpToast(`🏅 YENİ ROZET: ${icon} ${title_tr} (+${xpBonus} XP)!`),
        500 + 650 * place,
      )
  }

  function awardXp(amount: number, text: string) {
    app.store.getGamification()
    evaluateBadges()
    app.toasts.showXpToast(`✨ +${amount} XP • ${text}`)
    app.store.saveLocalProgress()
  }

  function announceLevel() {
    const { level, icon, title_tr } = getLevelInfo(state.progress.gamification.xp).current
    const isHigher = knownLevel !== null && level > knownLevel
    knownLevel = level
    if (!isHigher) return
    setTimeout(() => {
      app.toasts.showXpToast(`🎉 SEVİYE ATLADIN! Sv.${level}: ${icon} ${title_tr}!`)
      playGameSfx('mastered')
    }, 400)
  }

  function playGameSfx(sound: GameSound) {
    if (app.store.getGamification().sound_fx) playNotes(sound)
  }

  function recordStudyCheckpoint() {
    const record = app.store.getGamification()
    const chapter = getActiveChapter(state)
    // What parents choose in their panel is not what the child has studied.
    if (!chapter || state.panelMode === 'parent') return
    const now = app.server.now() / 1000
    const see = (marks: 'cards_read' | 'vocab_read', index: number, text: string) => {
      const key = `${chapter.id}:${index}`
      noteSeen(marks, key, now)
      if (record[marks][key]) return
      record[marks][key] = true
      awardXp(10, text)
    }
    if (state.studentTab === 'lesson') see('cards_read', state.activeCardIndex, 'Konu Kartı İncelendi')
    if (state.studentTab === 'vocab') see('vocab_read', state.activeVocabIndex, 'Kelime Kartı İncelendi')
    if (state.studentTab !== 'journey')
      record.last_location = {
        subjectId: state.activeSubjectId,
        chapterId: state.activeChapterId,
        tab: state.studentTab,
        cardIndex: state.activeCardIndex,
        vocabIndex: state.activeVocabIndex,
        questionIndex: app.game.placeInChapter(),
        updatedAt: Math.floor(now),
      }
    app.store.saveLocalProgress()
  }

  function toggleSoundFx() {
    const record = app.store.getGamification()
    record.sound_fx = !record.sound_fx
    app.store.saveLocalProgress()
    app.toasts.showXpToast(record.sound_fx ? '🔔 Oyun Ses Efektleri Açıldı' : '🔕 Oyun Ses Efektleri Kapatıldı')
  }

  return {
    evaluateBadges,
    awardXp,
    announceLevel,
    forgetLevel: () => (knownLevel = null),
    playGameSfx,
    recordStudyCheckpoint,
    toggleSoundFx,
  }
}
