import { computed, ref } from 'vue'
import type { Workspace } from '@/workspace'
import type { Voice } from './contract'

/** Nothing can be spoken yet. */
export function createTovinVoiceEngineModule(workspace: Pick<Workspace, 'composer' | 'toast'>): Voice {
  return {
    isVoicePromptActive: () => false,
    isVoiceRecordingOrProcessingNow: () => false,
    isVoiceRecording: ref(false),
    isVoiceProcessing: ref(false),
    isVoicePaused: ref(false),
    voiceWaveBars: ref([6, 10, 14, 8, 16, 12, 12, 16, 8, 14, 10, 6]),
    voicePeakLevel: ref(0),
    voiceDraftCardOpen: ref(false),
    voiceDraftTextarea: ref(null),
    isTypingWithKeyboard: computed(
      () => workspace.composer.cleanPromptText(workspace.composer.inputPrompt.value) !== '',
    ),
    startVoiceRecording: async () => workspace.toast.showGuideToast('Sesli istem henüz kullanılamıyor.'),
    togglePauseVoiceRecording: () => {},
    submitVoiceAudioToZizCore: async () => {},
    cancelVoiceRecording: () => {},
    cancelVoiceProcessing: () => {},
    restoreVoiceDraftState: () => {},
    saveCurrentVoiceAndPromptDrafts: () => {},
    handleVoiceTranscribeDoneWs: () => {},
    closeVoiceDraft: () => {},
    autoTtsEnabled: ref(false),
    toggleSpeakMessage: () => {},
  }
}
