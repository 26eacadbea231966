import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'

export type WritingPlaces = Pick<Workspace, 'attachments' | 'composer' | 'documents' | 'replies' | 'voice'>

/** Finds out whether a reload, or a dialog that opens by itself, would disturb somebody. */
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

  /** The same, and anybody who types anywhere else: a half-filled form is lost with a reload as well. */
  const isDisturbing = () => isUserWritingPrompt() || isAskingAboutDocument() || isTyping(document.activeElement)

  function isAskingAboutDocument() {
    const { mdViewerPrompt, mdViewerAttachedFiles, mdViewerIsSending } = workspace.documents
    return mdViewerIsSending.value || hasText(mdViewerPrompt.value) || mdViewerAttachedFiles.value.length > 0
  }

  return { isUserWritingPrompt, isDisturbing }
}

/** The cursor stays in a field while another window is used. Without a word in it, nothing is lost there. */
const isInUse = (text: string | null) => document.hasFocus() || hasText(text)

const hasText = (text: unknown) => typeof text === 'string' && text.trim() !== ''

const NO_TEXT = ['button', 'checkbox', 'radio', 'range', 'color', 'file', 'submit', 'reset', 'image']

function isTyping(element: Element | null): boolean {
  if (element instanceof HTMLInputElement) return !NO_TEXT.includes(element.type) && isInUse(element.value)
  if (element instanceof HTMLTextAreaElement) return isInUse(element.value)
  return element instanceof HTMLElement && element.isContentEditable && isInUse(element.textContent)
}
