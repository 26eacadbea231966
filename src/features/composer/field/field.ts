import { nextTick, ref, watch } from 'vue'
import { localStore } from '@/platform/storage'
import { putCaretAtEnd } from '@/platform/typing'
import type { Workspace } from '@/workspace'
import type { Composer } from '../contract'
import { cleanPromptText, textOf, typedText } from './fieldText'

type Neighbours = Pick<Workspace, 'attachments' | 'updates' | 'voice'>

const ONE_LINE = 24

export type Field = ReturnType<typeof createField>

/** Where somebody writes: its text, the element in which that stands, and its stored copy say the same. */
export function createField(workspace: Neighbours) {
  const inputPrompt = ref((localStore.read('tovin_input_draft') ?? '').trim())
  const chatTextarea = ref<HTMLElement | null>(null)
  const hasFocus = () => chatTextarea.value !== null && chatTextarea.value === document.activeElement

  function writeField(text: string) {
    const field = chatTextarea.value
    const written = textOf(field)
    // An empty last line may be where somebody will write on.
    const isThere = written === text || (text !== '' && typedText(written) === text)
    if (field && !isThere) {
      // The browser would keep the old words' caret, at the head of the new ones.
      const selection = getSelection()!
      if (!hasFocus() && field.contains(selection.anchorNode)) selection.removeAllRanges()
      field.textContent = text
    }
    adjustTextareaHeight()
  }

  /** Replaces what stands in the field, also while somebody writes there. */
  function setDraft(text: string) {
    inputPrompt.value = text
    store(text)
    writeField(workspace.voice.voiceDraftCardOpen.value ? '' : text)
    if (hasFocus()) putCaretAtEnd(chatTextarea.value!)
  }

  function store(text: string) {
    if (!text.trim()) return localStore.remove('tovin_input_draft', 'tovin_input_draft_ts')
    localStore.write('tovin_input_draft', text)
    localStore.write('tovin_input_draft_ts', String(Date.now()))
  }

  /** What stands there at this moment, with what an input method has not finished yet. */
  function readField(): string {
    const written = workspace.voice.voiceDraftCardOpen.value ? '' : cleanPromptText(textOf(chatTextarea.value))
    if (written) inputPrompt.value = written
    return written || cleanPromptText(inputPrompt.value)
  }

  function syncChatTextareaDomWithState(force = false) {
    if (workspace.voice.voiceDraftCardOpen.value) return writeField('')
    // A blank at the end is where somebody will write on. What is stored may be another tab's by now.
    const text = cleanPromptText(inputPrompt.value) && inputPrompt.value
    inputPrompt.value = text
    const isBeingWritten = hasFocus() && textOf(chatTextarea.value) !== ''
    if (force || !isBeingWritten) writeField(text)
    else adjustTextareaHeight()
  }

  function onInputPromptChange(event?: Event) {
    const field = chatTextarea.value ?? (event?.target as HTMLElement | null)
    workspace.attachments.extractEmbeddedImagesFromChatInput(field)
    const text = typedText(textOf(field))
    const isEmpty = !text.trim()
    if (isEmpty && workspace.voice.voiceDraftCardOpen.value) return
    // A key brings several events.
    if (text === inputPrompt.value) return
    inputPrompt.value = isEmpty ? '' : text
    store(text)
    adjustTextareaHeight()
    if (!isEmpty) postponeUpdates()
  }

  function followText(text: string) {
    const isInCard = workspace.voice.voiceDraftCardOpen.value
    if (isInCard || !hasFocus()) writeField(isInCard ? '' : text)
    else adjustTextareaHeight()
    store(text)
    if (text.trim()) workspace.updates.cancelPendingAutoUpdateTimers()
  }

  function postponeUpdates() {
    const { updates } = workspace
    updates.cancelPendingAutoUpdateTimers()
    if (updates.showUpdateModal.value) updates.closeUpdateModal()
  }

  /** The field grows with its lines by itself; where it has to scroll, its end stays in sight. */
  function adjustTextareaHeight() {
    void nextTick(() => {
      const field = chatTextarea.value
      if (!field) return
      const below = field.scrollHeight - field.scrollTop - field.clientHeight
      if (below > 0 && below <= ONE_LINE) field.scrollTop = field.scrollHeight
    })
  }

  function startField() {
    syncChatTextareaDomWithState(true)
    watch(inputPrompt, followText)
    watch(chatTextarea, (field) => {
      if (!field) return
      syncChatTextareaDomWithState()
      void nextTick(syncChatTextareaDomWithState)
    })
    watch(workspace.voice.voiceDraftCardOpen, (isOpen) => writeField(isOpen ? '' : inputPrompt.value))
  }

  const offered = {
    inputPrompt,
    chatTextarea,
    onInputPromptChange,
    syncChatTextareaDomWithState,
    adjustTextareaHeight,
    setDraft,
  } satisfies Partial<Composer>
  return { ...offered, offered, hasFocus, readField, postponeUpdates, startField }
}
