import type { Ref } from 'vue'
import type { RadarInsight } from '@/wire/insights'

/** The radar: what it found for the company, and the way from a find into the chat. */
export interface Radar {
  showRadarModal: Ref<boolean>
  /** The find whose detail is shown. */
  activeRadarInsight: Ref<RadarInsight | null>
  /** Leaves the radar's window and hands its prompt to the owner. */
  handleRadarSendToChat(payload?: RadarSendToChatPayload): void
}

export interface RadarSendToChatPayload {
  prompt?: string
  /** The chat in which the prompt belongs: the newest open one of this name, else a new one. */
  groupTitle?: string
}
