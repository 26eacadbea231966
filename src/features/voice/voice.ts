import { later, offer } from '@/platform/later'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import type { Voice } from './contract'
import { createDraftCard } from './draft/draftCard'
import { createDraftKeeping } from './draft/draftKeeping'
import type { Engine, EngineNeighbours } from './inside'
import { autoKey, readAloudCells } from './readAloud/settings'
import { createRequestIds } from './transcribing/requestIds'
import { createRecordingState } from './recording/recordingState'

const ASK_FOR_MICROPHONE_AFTER_MS = 1200

export function createTovinVoiceModule(
  workspace: EngineNeighbours & Pick<Workspace, 'access' | 'catchingUp' | 'insideOf'>,
): Voice {
  const ids = createRequestIds()
  const card = createDraftCard(workspace)
  const keeping = createDraftKeeping(workspace, card, ids)
  const recordingState = createRecordingState()
  const readAloud = later(async () => workspace.insideOf((await import('./readAloud/readAloud')).createReadAloud))

  /** While it is not there, nobody has spoken: there is nothing to pause, to end or to drop. */
  let engine: Engine | undefined
  const fetchEngine = later(async () => {
    const { createEngine } = await import('./inside')
    return (engine = createEngine(workspace, { ids, card, keeping, recordingState }))
  })

  function startVoice() {
    // The phone's question comes better now than in the middle of a thought.
    setTimeout(() => {
      const mustAsk = shell.offers('ensureMicrophonePermission') && !shell.call('hasMicrophonePermission', [])
      if (mustAsk) shell.run('ensureMicrophonePermission', [])
    }, ASK_FOR_MICROPHONE_AFTER_MS)
    // What is switched off in one tab must not be heard from another.
    addEventListener('storage', ({ key, newValue }) => {
      if (key === autoKey) workspace.voice.autoTtsEnabled.value = newValue === '1'
    })
  }

  return {
    startVoice,
    ...recordingState,
    startVoiceRecording: async (isRefineMode) => (await fetchEngine()).startVoiceRecording(isRefineMode),
    toggleVoiceRecording: () =>
      void (engine ? engine.toggleVoiceRecording() : workspace.voice.startVoiceRecording(false)),
    togglePauseVoiceRecording: () => engine?.togglePauseVoiceRecording(),
    cancelVoiceRecording: () => engine?.cancelVoiceRecording(),
    onOrbTouchStart: (event) => engine?.onOrbTouchStart(event),
    onOrbTouchMove: (event) => engine?.onOrbTouchMove(event),
    onOrbTouchEnd: () => engine?.onOrbTouchEnd(),
    isVoiceRecordingOrProcessingNow: () => engine?.isVoiceRecordingOrProcessingNow() ?? false,
    submitVoiceAudioToZizCore: async (...how) => engine?.submitVoiceAudioToZizCore(...how),
    finishVoiceToDraft: async () => engine?.finishVoiceToDraft(),
    finishVoiceAndDirectSend: async () => engine?.finishVoiceAndDirectSend(),
    finishVoiceAndDirectAppend: async () => engine?.finishVoiceAndDirectAppend(),
    cancelVoiceProcessing: () => engine?.cancelVoiceProcessing(),
    resumeVoiceRequests: async () => (await fetchEngine()).resumeVoiceRequests(),
    handleVoiceTranscribeDoneWs: async (event) => (await fetchEngine()).handleVoiceTranscribeDoneWs(event),
    ...card.offered,
    ...keeping.offered,
    ...readAloudCells(workspace),
    ...offer(
      readAloud,
      'toggleSpeakMessage',
      'readNewAnswer',
      'togglePauseTts',
      'stopTtsPlayback',
      'cycleTtsSpeed',
      'toggleAutoTts',
    ),
  }
}
