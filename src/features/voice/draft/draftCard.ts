import { computed, ref } from 'vue'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Voice } from '../contract'
import type { Origin } from '../transcribing/origin'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'server' | 'snapshot' | 'voice'>

/** The open card, as it is kept over a reload. */
export interface VoiceDraftState {
  open: true
  prompt: string
  history: string[]
  index: number
  durationSec: number
  originConvId: string | null
  originConvTitle: string
  originProjectId: string | null
  originSubprojectId: string | null
  updatedAt: number
  /** As long as nobody has changed its words here. */
  heard?: Heard
}

/** How words were spoken: as which request, and when they came, by the server's clock. */
export interface Heard {
  id: string
  at: number
  /** By another device. */
  isOffered: boolean
}

export const stateKey = 'tovin_voice_draft_state'
export type DraftCardRoom = ReturnType<typeof createDraftCard>

/** The transcript that somebody reads over. Its text stands in the composer's draft, in which the card writes. */
export function createDraftCard(workspace: Neighbours) {
  const { server } = workspace
  const voiceDraftCardOpen = ref(false)
  const voiceDraftTextarea = ref<HTMLTextAreaElement | null>(null)
  const voiceDraftHistory = ref<string[]>([])
  const voiceDraftIndex = ref(-1)
  const voiceDraftOriginConvId = ref<string | null>(null)
  const voiceDraftOriginConvTitle = ref('')
  let originProjectId: string | null = null
  let originSubprojectId: string | null = null
  let durationSec = 0
  let heard: Heard | undefined
  const draft = () => workspace.composer.inputPrompt.value

  const isTypingWithKeyboard = computed(() => {
    const { composer, voice } = workspace
    const isSpoken = voiceDraftCardOpen.value || voice.isVoiceRecording.value || voice.isVoiceProcessing.value
    return !isSpoken && composer.cleanPromptText(composer.inputPrompt.value) !== ''
  })

  // Opening.

  function show(state: VoiceDraftState) {
    voiceDraftCardOpen.value = true
    voiceDraftHistory.value = state.history
    voiceDraftIndex.value = state.index
    voiceDraftOriginConvId.value = state.originConvId
    voiceDraftOriginConvTitle.value = state.originConvTitle
    originProjectId = state.originProjectId
    originSubprojectId = state.originSubprojectId
    durationSec = state.durationSec
    heard = state.heard
    workspace.composer.setDraft(state.prompt)
    persistVoiceDraftState()
  }

  // Changing.

  function stepVoiceDraftHistory(delta: number) {
    const version = voiceDraftHistory.value[voiceDraftIndex.value + delta]
    if (version === undefined) return
    voiceDraftIndex.value += delta
    workspace.composer.setDraft(version)
    persistVoiceDraftState()
  }

  /** What is typed belongs to the version on show. */
  function onVoiceDraftTextareaInput() {
    const text = voiceDraftTextarea.value?.value ?? draft()
    if (text !== draft()) heard = undefined
    workspace.composer.setDraft(text)
    if (voiceDraftIndex.value >= 0) voiceDraftHistory.value[voiceDraftIndex.value] = draft()
    persistVoiceDraftState()
  }

  // Closing.

  function closeVoiceDraft() {
    putAway()
    clearServerVoiceDraft()
  }

  function putAway() {
    voiceDraftCardOpen.value = false
    voiceDraftHistory.value = []
    voiceDraftIndex.value = -1
    voiceDraftOriginConvId.value = null
    voiceDraftOriginConvTitle.value = ''
    heard = undefined
    localStore.remove(stateKey)
  }

  /** Its words were sent from elsewhere, or dropped where they were spoken. The server may hold a newer draft by now. */
  function letGo() {
    putAway()
    workspace.composer.setDraft('')
  }

  function clearVoiceDraftCard() {
    closeVoiceDraft()
    workspace.composer.setDraft('')
    workspace.snapshot.clearComposerReplyDraft()
  }

  function clearServerVoiceDraft() {
    localStore.remove(stateKey)
    void server.delete('/api/voice/last-draft')
  }

  // Keeping.

  const stateNow = (): VoiceDraftState => ({
    open: true,
    prompt: draft(),
    history: [...voiceDraftHistory.value],
    index: Math.max(0, voiceDraftIndex.value),
    durationSec,
    originConvId: voiceDraftOriginConvId.value,
    originConvTitle: voiceDraftOriginConvTitle.value,
    originProjectId,
    originSubprojectId,
    updatedAt: Date.now(),
    heard,
  })

  function persistVoiceDraftState() {
    if (voiceDraftCardOpen.value && draft().trim()) localStore.writeJson(stateKey, stateNow())
    else localStore.remove(stateKey)
  }

  /** Null where it does not matter any more where the text was spoken. */
  const voiceDraftOrigin = (): Origin | null =>
    voiceDraftOriginConvId.value
      ? {
          convId: workspace.conversations.currentIdOf(voiceDraftOriginConvId.value),
          convTitle: voiceDraftOriginConvTitle.value,
          projId: originProjectId || 'tovin',
          subId: originSubprojectId,
        }
      : null

  const voiceDraftMark = () => (heard ? `_${heard.id.slice(-5)}` : '')

  const offered = {
    voiceDraftCardOpen,
    voiceDraftTextarea,
    voiceDraftHistory,
    voiceDraftIndex,
    voiceDraftOriginConvId,
    voiceDraftOriginConvTitle,
    voiceDraftOrigin,
    voiceDraftMark,
    isTypingWithKeyboard,
    stepVoiceDraftHistory,
    onVoiceDraftTextareaInput,
    clearVoiceDraftCard,
    closeVoiceDraft,
  } satisfies Partial<Voice>
  return {
    offered,
    show,
    letGo,
    heard: () => heard,
    stateNow,
    clearServerVoiceDraft,
    persistVoiceDraftState,
  }
}
