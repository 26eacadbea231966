import type { Ref } from 'vue'

/** The radar: what it found for the company, and the way from a find into the chat. */
export interface Radar {
  showRadarModal: Ref<boolean>
  /** The find whose detail is shown. */
  activeRadarInsight: Ref<object | null>
  /** Leaves the radar and puts its prompt into the composer, below what is written there. */
  handleRadarSendToChat(payload?: { prompt?: string }): void
}
