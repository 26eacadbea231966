import type { ComputedRef, Ref } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'
import type { ScreenId } from '../screens/mainScreens'
import type { Origin } from './transcribing/origin'

/** Speaks prompts and reads answers aloud. */
export interface Voice extends Recording, Transcribing, DraftCard, ReadAloud {
  /** Runs when the page has mounted. */
  startVoice(): void
}

/** The microphone. The phone records where it can, else the page does. */
interface Recording {
  isVoiceRecording: Ref<boolean>
  /** The screen that the recording began on. */
  voiceBeganOn: Ref<ScreenId>
  isVoicePaused: Ref<boolean>
  /** Whole seconds, without the pauses. */
  voiceRecordSec: Ref<number>
  /** What is being said corrects the text at hand. */
  voiceIsRefining: Ref<boolean>
  /** Heights of the twelve bars that show how loud it is, in pixels. */
  voiceWaveBars: Ref<number[]>
  /** From 0 to 255. */
  voicePeakLevel: Ref<number>
  /** How far a finger has pulled the orb, in pixels. */
  orbSwipeOffsetX: Ref<number>
  /** Resolves when the recording runs, or could not begin. */
  startVoiceRecording(isRefineMode?: boolean): Promise<void>
  togglePauseVoiceRecording(): void
  /** Ends the recording and drops it; one that waits for the microphone does not begin. */
  cancelVoiceRecording(): void
  /** Starts a recording, or drops the one that runs. */
  toggleVoiceRecording(): void
  onOrbTouchStart(event: TouchEvent): void
  onOrbTouchMove(event: TouchEvent): void
  onOrbTouchEnd(): void
}

/** "direct" is a prompt about a document: it starts at once, or waits where a turn is in its way. */
export type VoiceSendMode = 'queue' | 'send' | 'append' | 'direct'

/** From the recording to its words, and with them to where they belong. */
interface Transcribing {
  /** The composer waits for the words of a recording. */
  isVoiceProcessing: Ref<boolean>
  /** The microphone runs or is paused, or what it heard is not with the server yet: the page must stay. */
  isVoiceRecordingOrProcessingNow(): boolean
  finishVoiceToDraft(): Promise<void>
  finishVoiceAndDirectSend(): Promise<void>
  finishVoiceAndDirectAppend(): Promise<void>
  /**
   * Ends the recording and has it transcribed, into a draft or to be sent at once. Resolves when the transcript has
   * reached its place, or there is none.
   */
  submitVoiceAudioToZizCore(
    directSendAfter?: boolean,
    directSendMode?: VoiceSendMode,
    isCutOff?: boolean,
  ): Promise<void>
  /** Gives up the transcript that is on its way. */
  cancelVoiceProcessing(): void
  /** Takes up the recordings that an earlier page has left without their words. */
  resumeVoiceRequests(): Promise<void>
  /** The server has transcribed a recording, perhaps another device's. */
  handleVoiceTranscribeDoneWs(event: ChatEventOf<'voice_transcribe_done'>): void
}

/** A transcript to be read before it is sent. Its text is the composer's draft. */
interface DraftCard {
  voiceDraftCardOpen: Ref<boolean>
  voiceDraftTextarea: Ref<HTMLTextAreaElement | null>
  /** The versions of the text, oldest first, and the one on show. */
  voiceDraftHistory: Ref<string[]>
  voiceDraftIndex: Ref<number>
  /** Where the recording began; null when that does not matter any more. */
  voiceDraftOriginConvId: Ref<string | null>
  voiceDraftOriginConvTitle: Ref<string>
  voiceDraftOrigin(): Origin | null
  /** Ends the id of the prompt that comes of it: by that, other devices know what became of these words. */
  voiceDraftMark(): string
  /** The draft is written by hand. */
  isTypingWithKeyboard: ComputedRef<boolean>
  stepVoiceDraftHistory(delta: number): void
  onVoiceDraftTextareaInput(): void
  /** Throws the draft away. */
  clearVoiceDraftCard(): void
  /** The prompt has left the card: closes it and forgets its versions, its origin and the server's copy. */
  closeVoiceDraft(): void

  /** A prompt is being spoken, transcribed or read over: nothing else may come on screen by itself. */
  isVoicePromptActive(): boolean
  /** Saves what is being composed, before the page may be left. */
  saveCurrentVoiceAndPromptDrafts(): void
  /** Opens the card again with a transcript that was not sent. */
  restoreVoiceDraftState(): Promise<void>
}

/** One answer at a time. */
interface ReadAloud {
  ttsPlayingMsgId: Ref<string | null>
  /** Its sound is being made. */
  ttsLoadingMsgId: Ref<string | null>
  /** Where that answer stands. In another conversation, another one may have its id. */
  ttsConversationId: Ref<string | null>
  isReadingHere: ComputedRef<boolean>
  ttsPaused: Ref<boolean>
  ttsSpeed: Ref<number>
  /** Answers are read aloud as soon as they are complete. */
  autoTtsEnabled: Ref<boolean>
  /** Reads an answer aloud, or stops reading it. */
  toggleSpeakMessage(message: ChatMessage): Promise<void>
  /** Reads an answer that has just come. All tabs that show it hear of it, and one reads. */
  readNewAnswer(message: ChatMessage): Promise<void>
  togglePauseTts(): void
  stopTtsPlayback(): void
  cycleTtsSpeed(): void
  toggleAutoTts(): void
}
