import { later } from '@/platform/later'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Voice } from '../contract'
import { type DraftCardRoom, stateKey, type VoiceDraftState } from './draftCard'
import type { Neighbours as OtherDevicesNeighbours } from './otherDevices'
import type { RequestIds } from '../transcribing/requestIds'

type Neighbours = OtherDevicesNeighbours & Pick<Workspace, 'snapshot' | 'voice'>

const isBlank = (text: unknown) => typeof text !== 'string' || text.trim() === ''

/** What is being composed outlives the page. */
export function createDraftKeeping(workspace: Neighbours, card: DraftCardRoom, ids: RequestIds) {
  const draft = () => workspace.composer.inputPrompt.value
  const isSomebodyBusy = () => isVoicePromptActive() || isSomebodyWriting()
  const otherDevices = later(async () =>
    (await import('./otherDevices')).followOtherDevices(workspace, card, ids, isSomebodyBusy),
  )

  function isVoicePromptActive() {
    const { isVoiceProcessing, isVoiceRecording, voiceDraftCardOpen } = workspace.voice
    return isVoiceRecording.value || isVoiceProcessing.value || voiceDraftCardOpen.value
  }

  function isSomebodyWriting() {
    const { chatTextarea, isChatInputFocused } = workspace.composer
    const isInField = chatTextarea.value !== null && chatTextarea.value === document.activeElement
    return !isBlank(draft()) || !isBlank(localStore.read('tovin_input_draft')) || isChatInputFocused.value || isInField
  }

  /** An input method may hold the last word back: what is seen counts. */
  function readFields() {
    const { composer, voice } = workspace
    if (voice.voiceDraftCardOpen.value) {
      if (voice.voiceDraftTextarea.value?.value.trim()) voice.onVoiceDraftTextareaInput()
      return
    }
    const field = composer.chatTextarea.value
    const seen = field?.textContent?.trim() ?? ''
    const isNewer = field === document.activeElement || seen.length >= draft().trim().length
    if (seen && isNewer) composer.onInputPromptChange()
  }

  function saveCurrentVoiceAndPromptDrafts() {
    readFields()
    if (!isBlank(draft())) {
      localStore.write('tovin_input_draft', draft())
      localStore.write('tovin_input_draft_ts', String(Date.now()))
    }
    workspace.snapshot.persistComposerDraftExtras()
    if (workspace.voice.voiceDraftCardOpen.value) card.persistVoiceDraftState()
  }

  async function restoreVoiceDraftState() {
    if (isVoicePromptActive()) return
    const kept = localStore.readJson<Partial<VoiceDraftState>>(stateKey)
    // Another tab may have left it open: what is written in this one stays.
    const isFree = isBlank(draft()) || draft().trim() === kept?.prompt?.trim()
    if (kept?.open && !isBlank(kept.prompt) && isFree) {
      const state = readState(kept)
      workspace.composer.showSharedDraft(state.prompt)
      card.show(state)
      return void otherDevices()
    }
    if (isSomebodyWriting()) return workspace.composer.syncChatTextareaDomWithState()
    await (await otherDevices()).restoreServerDraft()
  }

  const offered = {
    isVoicePromptActive,
    saveCurrentVoiceAndPromptDrafts,
    restoreVoiceDraftState,
  } satisfies Partial<Voice>
  return { offered, otherDevices, isSomebodyBusy }
}

/** What an earlier page has kept may lack anything but the text. */
function readState(kept: Partial<VoiceDraftState>): VoiceDraftState {
  const prompt = kept.prompt!.trim()
  const versions = Array.isArray(kept.history) ? kept.history.filter((text) => typeof text === 'string') : []
  const history = versions.length ? versions : [prompt]
  const last = history.length - 1
  return {
    durationSec: 0,
    originConvId: null,
    originConvTitle: '',
    originProjectId: null,
    originSubprojectId: null,
    updatedAt: 0,
    ...kept,
    open: true,
    prompt,
    history,
    index: typeof kept.index === 'number' ? Math.max(0, Math.min(last, kept.index)) : last,
  }
}
