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
    voiceDraftCardOpen: ref(false),
    voiceDraftTextarea: ref(null),
    isTypingWithKeyboard: computed(
      () => workspace.composer.cleanPromptText(workspace.composer.inputPrompt.value) !== '',
    ),
    startVoiceRecording: () => workspace.toast.showGuideToast('Sesli istem henüz kullanılamıyor.'),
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
