import { computed } from 'vue'
import type { LessonQuestion } from '../content/records'
import { useLearningApp } from '../learningApp'

/** How the question on show is to be drawn: in both languages, or in Greek alone. */
export function useShownQuestion(question: () => LessonQuestion) {
  const { state, store } = useLearningApp()
  const progress = computed(() => store.getQState(question().id))
  const isReviewed = computed(() => progress.value.mastered && state.reviewBilingualOverride)
  const isGreekOnly = computed(() => progress.value.stage === 2 && !isReviewed.value)
  return { progress, isReviewed, isGreekOnly }
}
