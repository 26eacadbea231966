import { watch } from 'vue'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import type { Voice } from '../contract'
import { type Origin, originOnScreen } from '../transcribing/origin'
import { canRecordInPage, recordInPage } from './pageRecorder'
import { recordOnPhone } from './phoneRecorder'
import type { Recorder } from './recorder'
import type { RecordingState } from './recordingState'

export type RecordingNeighbours = Pick<
  Workspace,
  'composer' | 'conversations' | 'crm' | 'documents' | 'projects' | 'screens' | 'toast' | 'updates' | 'users' | 'voice'
>

/** A recording that has been taken over from the microphone. */
export interface TakenRecording {
  recorder: Recorder
  origin: Origin
  isRefining: boolean
}

/** A press is followed by a click. */
const REPEAT_GUARD_MS = 350
/** Shells before this version cannot use the microphone. */
const FIRST_SHELL_WITH_MICROPHONE = 79
const SWIPE_LIMIT = 90
const SWIPE_ACTS_FROM = 58

const permission = 'Mikrofon İzni'

export type RecordingRoom = ReturnType<typeof createRecording>

export function createRecording(
  workspace: RecordingNeighbours,
  recordingState: RecordingState,
  draftOrigin: () => Origin | null,
) {
  const { isVoiceRecording, isVoicePaused, voiceRecordSec, voiceIsRefining } = recordingState
  const { voiceWaveBars, voicePeakLevel, orbSwipeOffsetX } = recordingState
  const say = (message: string, title: string, icon = '⚠️') => workspace.toast.showGuideToast(message, title, icon)

  let running: TakenRecording | null = null
  let timer: ReturnType<typeof setInterval> | undefined
  let frame = 0
  let lastVoiceStartAt = 0
  /** The start that waits for the microphone. The owner may take minutes to answer the browser's question. */
  let awaited: symbol | null = null

  // Starting.

  async function startVoiceRecording(isRefineMode = false) {
    const { composer, documents, updates, voice } = workspace
    const now = Date.now()
    if (now - lastVoiceStartAt < REPEAT_GUARD_MS) return
    lastVoiceStartAt = now
    if (awaited || isVoiceRecording.value || voice.isVoiceProcessing.value) return
    recordingState.voiceBeganOn.value = workspace.screens.activeMainScreen.value
    updates.cancelPendingAutoUpdateTimers()
    voice.saveCurrentVoiceAndPromptDrafts()
    composer.blurChatInput()
    const isInCard =
      !documents.isMdViewerRecording.value && voice.voiceDraftCardOpen.value && composer.inputPrompt.value.trim() !== ''
    const isRefining = isRefineMode || isInCard
    const origin = (isRefining && draftOrigin()) || originOnScreen(workspace)
    if (!mayUseMicrophone(isRefineMode)) return
    const recorder = recordOnPhone() ?? (await recordHere())
    if (recorder) begin({ recorder, origin, isRefining })
  }

  function mayUseMicrophone(isRefineMode: boolean): boolean {
    const version = Number(shell.call('getVersionCode', [])) || 0
    if (version > 0 && version < FIRST_SHELL_WITH_MICROPHONE) {
      say(
        'Mikrofon izni için yeni Android paketinin kurulması gerekiyor. Güncelleme başlatılıyor, lütfen yüklemeyi onaylayın.',
        'Mikrofon İzni Paketi',
        '🚀',
      )
      workspace.updates.showUpdateModal.value = true
      workspace.updates.triggerAppUpdate()
      return false
    }
    if (!shell.offers('ensureMicrophonePermission') || shell.call('hasMicrophonePermission', [])) return true
    window.onNativeMicrophonePermissionResult = (isGranted) => handlePermission(isGranted, isRefineMode)
    const isGranted = shell.call('ensureMicrophonePermission', [])
    if (isGranted && !shell.offers('hasMicrophonePermission')) {
      delete window.onNativeMicrophonePermissionResult
      return true
    }
    say('Mikrofon izni istendi — lütfen ekrandaki izin penceresini onaylayın.', permission, '🎙️')
    return false
  }

  function handlePermission(isGranted: boolean, isRefineMode: boolean) {
    delete window.onNativeMicrophonePermissionResult
    if (isGranted) {
      lastVoiceStartAt = 0
      return void startVoiceRecording(isRefineMode)
    }
    say('Mikrofon izni reddedildi. Açılan uygulama ayarlarından İzinler -> Mikrofon iznini açabilirsiniz.', permission)
    shell.run('openAppPermissionSettings', [])
  }

  async function recordHere(): Promise<Recorder | null> {
    if (!canRecordInPage()) {
      say('Cihaz veya tarayıcı mikrofon erişimini desteklemiyor (HTTPS gerekli olabilir).', 'Sesli İstem')
      return null
    }
    const start = Symbol('start')
    awaited = start
    try {
      const recorder = await recordInPage(keepWhatWasSaid)
      if (awaited === start) return recorder
      recorder.drop()
    } catch (error) {
      if (awaited === start) explainFailure(error as Error)
    } finally {
      if (awaited === start) awaited = null
    }
    return null
  }

  function explainFailure({ message }: Error) {
    if (!shell.offers('ensureMicrophonePermission'))
      return say(`Mikrofon açılamadı: ${message || 'İzin reddedildi'}`, 'Mikrofon Hatası')
    shell.run('ensureMicrophonePermission', [])
    shell.run('openAppPermissionSettings', [])
    say(
      'Mikrofon izni gerekiyor — lütfen izin penceresini onaylayın veya uygulama ayarlarından Mikrofon iznini açın.',
      permission,
    )
  }

  // While it runs.

  function begin(recording: TakenRecording) {
    running = recording
    voiceRecordSec.value = 0
    isVoicePaused.value = false
    voiceIsRefining.value = recording.isRefining
    isVoiceRecording.value = true
    // An answer may have begun to be read aloud while the microphone was waited for.
    workspace.voice.stopTtsPlayback()
    pauseWhileCovered()
    timer = setInterval(() => {
      if (!isVoicePaused.value) voiceRecordSec.value++
    }, 1000)
    showLevel()
  }

  function showLevel() {
    if (!running) return
    if (!isVoicePaused.value) {
      const { peak, bars } = running.recorder.measure()
      voicePeakLevel.value = peak
      voiceWaveBars.value = bars
    }
    frame = requestAnimationFrame(showLevel)
  }

  function togglePauseVoiceRecording() {
    if (!running) return
    isVoicePaused.value = !isVoicePaused.value
    running.recorder.setPaused(isVoicePaused.value)
  }

  /** By the lock, or by the news that no project is his any more. */
  const isCovered = () => workspace.users.isAppSessionLocked.value || workspace.projects.hasNoProject.value

  /** Nobody sees there that the microphone is open. What was said before waits for its speaker. */
  function pauseWhileCovered() {
    if (isCovered() && !isVoicePaused.value) togglePauseVoiceRecording()
  }
  watch(isCovered, pauseWhileCovered, { flush: 'sync' })

  // Ending.

  /** Whoever takes the recording ends it; here it is over at once. */
  function endRecording(): TakenRecording | null {
    const taken = running
    running = null
    clearInterval(timer)
    cancelAnimationFrame(frame)
    isVoiceRecording.value = isVoicePaused.value = voiceIsRefining.value = false
    voicePeakLevel.value = orbSwipeOffsetX.value = 0
    return taken
  }

  function cancelVoiceRecording() {
    awaited = null
    endRecording()?.recorder.drop()
  }

  /** Whoever reloads or closes the page while he speaks, or loses the microphone, has not dropped what he has said. */
  const keepWhatWasSaid = () => void workspace.voice.submitVoiceAudioToZizCore(false, 'queue', true)
  // A phone tells only the latter, when there may be no time left to store it.
  for (const end of ['beforeunload', 'pagehide']) addEventListener(end, keepWhatWasSaid)

  const toggleVoiceRecording = () => (isVoiceRecording.value ? cancelVoiceRecording() : void startVoiceRecording(false))

  // The orb: pulled to the right it sends, to the left it drops.

  let swipeStart = { x: 0, y: 0 }

  function onOrbTouchStart({ touches: [touch] }: TouchEvent) {
    if (!touch) return
    swipeStart = { x: touch.clientX, y: touch.clientY }
    orbSwipeOffsetX.value = 0
  }

  function onOrbTouchMove({ touches: [touch] }: TouchEvent) {
    if (!touch) return
    const [right, down] = [touch.clientX - swipeStart.x, touch.clientY - swipeStart.y]
    // A thumb that only means to scroll the chat goes to the side, too.
    const isScroll = Math.abs(down) > Math.abs(right)
    orbSwipeOffsetX.value = isScroll ? 0 : Math.max(-SWIPE_LIMIT, Math.min(SWIPE_LIMIT, right))
  }

  function onOrbTouchEnd() {
    const offset = orbSwipeOffsetX.value
    orbSwipeOffsetX.value = 0
    if (offset >= SWIPE_ACTS_FROM) void workspace.voice.finishVoiceAndDirectSend()
    else if (offset <= -SWIPE_ACTS_FROM) cancelVoiceRecording()
  }

  const offered = {
    startVoiceRecording,
    togglePauseVoiceRecording,
    cancelVoiceRecording,
    toggleVoiceRecording,
    onOrbTouchStart,
    onOrbTouchMove,
    onOrbTouchEnd,
  } satisfies Partial<Voice>
  return { offered, endRecording, runningOrigin: () => running?.origin ?? null }
}
