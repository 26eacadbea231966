import type { ComputedRef, Ref } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'

/** Speaks prompts and reads answers aloud. */
export interface Voice {
  /** A prompt is being spoken, transcribed or corrected. */
  isVoicePromptActive(): boolean
  /** The microphone runs or is paused, or what it heard is being transcribed. */
  isVoiceRecordingOrProcessingNow(): boolean
  isVoiceRecording: Ref<boolean>
  isVoiceProcessing: Ref<boolean>
  isVoicePaused: Ref<boolean>
  /** Heights of the twelve bars that show how loud it is, in pixels. */
  voiceWaveBars: Ref<number[]>
  /** From 0 to 255. */
  voicePeakLevel: Ref<number>
  /** The card with the transcribed prompt is open; the composer's draft is then its text. */
  voiceDraftCardOpen: Ref<boolean>
  voiceDraftTextarea: Ref<HTMLTextAreaElement | null>
  /** The draft is written by hand. */
  isTypingWithKeyboard: ComputedRef<boolean>
  /** Resolves when the recording runs, or could not begin. */
  startVoiceRecording(isRefining: boolean): Promise<void>
  togglePauseVoiceRecording(): void
  /**
   * Ends the recording and has it transcribed, into a draft or to be sent at once. Resolves when the transcript has
   * reached its place, or there is none.
   */
  submitVoiceAudioToZizCore(isSent?: boolean, mode?: 'queue' | 'send' | 'append' | 'direct'): Promise<void>
  /** Ends the recording and drops it. */
  cancelVoiceRecording(): void
  /** Gives up the transcript that is on its way. */
  cancelVoiceProcessing(): void
  /** Opens the card again with a transcript that was not sent. */
  restoreVoiceDraftState(): void
  /** Saves what is being composed, before the page may be left. */
  saveCurrentVoiceAndPromptDrafts(): void
  /** The server has transcribed a recording, perhaps another device's. */
  handleVoiceTranscribeDoneWs(event: ChatEventOf<'voice_transcribe_done'>): void
  /** The prompt has left the card: closes it and forgets its versions, its origin and the server's copy. */
  closeVoiceDraft(): void

  /** Answers are read aloud as soon as they are complete. */
  autoTtsEnabled: Ref<boolean>
  /** Reads an answer aloud, or stops reading it. */
  toggleSpeakMessage(message: ChatMessage): void
}
