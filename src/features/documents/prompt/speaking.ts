import { ref } from 'vue'
import type { ViewerSendMode, ViewerWorkspace } from '../contract'

/** Recordings for the viewer's prompt. The microphone and the transcript are the voice engine's. */
export function createSpeaking(workspace: Pick<ViewerWorkspace, 'documents' | 'toast' | 'voice'>) {
  const { isMdViewerRecording } = workspace.documents
  const mdViewerVoiceRecordSec = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  let lastRecording = 0

  function countMdViewerRecording() {
    clearMdViewerVoiceTimer()
    isMdViewerRecording.value = true
    timer = setInterval(() => {
      if (workspace.voice.isVoiceRecording.value) mdViewerVoiceRecordSec.value++
    }, 1000)
    return ++lastRecording
  }

  function clearMdViewerVoiceTimer() {
    clearInterval(timer)
    isMdViewerRecording.value = false
    mdViewerVoiceRecordSec.value = 0
  }

  async function startMdViewerVoiceRecording() {
    const { toast, voice } = workspace
    // What is being said in the chat would become part of this, and go with it.
    const isChatSpeaking = voice.isVoiceRecording.value || voice.isVoiceProcessing.value
    if (isChatSpeaking && !isMdViewerRecording.value)
      return toast.showGuideToast('Sohbetteki sesli isteminiz sürüyor. Önce onu bitirin.', 'Sesli İstem', '🎙️')
    countMdViewerRecording()
    await voice.startVoiceRecording(false)
    if (!voice.isVoiceRecording.value) clearMdViewerVoiceTimer()
  }

  /** Whatever came of it, nothing is recorded here any more, unless the next recording has begun meanwhile. */
  async function finish(isSent: boolean, mode?: ViewerSendMode) {
    const recording = lastRecording
    await workspace.voice.submitVoiceAudioToZizCore(isSent, mode)
    if (recording === lastRecording) clearMdViewerVoiceTimer()
  }

  const finishMdViewerVoiceToDraft = () => finish(false)

  function cancelMdViewerVoice() {
    const { voice } = workspace
    if (voice.isVoiceProcessing.value) voice.cancelVoiceProcessing()
    else voice.cancelVoiceRecording()
    clearMdViewerVoiceTimer()
  }

  return {
    mdViewerVoiceRecordSec,
    startMdViewerVoiceRecording,
    countMdViewerRecording,
    finishMdViewerVoiceToDraft,
    finishMdViewerVoiceAndSend: (mode: ViewerSendMode = 'direct') => finish(true, mode),
    cancelMdViewerVoice,
    clearMdViewerVoiceTimer,
  }
}
