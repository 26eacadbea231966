import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'

export type WritingPlaces = Pick<Workspace, 'attachments' | 'composer' | 'replies' | 'voice'>

export function createWritingWatch(workspace: WritingPlaces) {
  /** Somebody composes a prompt in any way. Only reads: a stored draft stays where it is. */
  function isUserWritingPrompt(): boolean {
    return isSpeaking() || holdsText() || isInComposer() || holdsMore() || hasText(localStore.read('tovin_input_draft'))
  }

  function isSpeaking() {
    const draft = localStore.readJson<{ open?: unknown; prompt?: unknown }>('tovin_voice_draft_state')
    return workspace.voice.isVoicePromptActive() || (draft?.open === true && hasText(draft.prompt))
  }

  function holdsText() {
    const { composer, voice } = workspace
    return (
      hasText(composer.inputPrompt.value) ||
      hasText(composer.chatTextarea.value?.textContent) ||
      hasText(voice.voiceDraftTextarea.value?.value)
    )
  }

  function isInComposer() {
    const { composer, voice } = workspace
    const fields: (Element | null)[] = [composer.chatTextarea.value, voice.voiceDraftTextarea.value]
    return (
      (document.hasFocus() && fields.includes(document.activeElement)) ||
      composer.isChatInputFocused.value ||
      document.documentElement.classList.contains('keyboard-open')
    )
  }

  function holdsMore() {
    const { composer, attachments, replies } = workspace
    return (
      attachments.attachedFiles.value.length > 0 ||
      replies.replyingToMessage.value !== null ||
      composer.editedPrompt.value !== null ||
      composer.isToolbarInteracting.value
    )
  }

  return { isUserWritingPrompt }
}

export const hasText = (text: unknown) => typeof text === 'string' && text.trim() !== ''
