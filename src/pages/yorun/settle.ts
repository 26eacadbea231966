import type { LearningApp } from './learningApp'

/** The order counts: what is drawn and read aloud afterwards already knows the new badges, day and points. */
export function createSettle(app: LearningApp, fitSlides: () => void) {
  return function settle() {
    app.rewards.evaluateBadges()
    app.store.getGamification()
    app.rewards.announceLevel()
    app.navigation.keepCardsInRange()
    app.game.keepQuestionInPlace()
    fitSlides()
    app.speech.scheduleActiveViewTtsPreload()
  }
}
