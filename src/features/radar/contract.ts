import type { Ref } from 'vue'
import type { RadarInsight } from '@/wire/insights'

/** The radar: what it found for the company, and the way from a find into the chat or to a job. */
export interface Radar {
  showRadarModal: Ref<boolean>
  /** The find whose detail is shown. */
  activeRadarInsight: Ref<RadarInsight | null>
}
