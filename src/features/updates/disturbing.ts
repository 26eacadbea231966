import { watchPresses } from '@/platform/presses'
import type { Workspace } from '@/workspace'
import { hasText } from './writing'

/** Finds out whether a reload, or a dialog that opens by itself, would disturb somebody. */
export function createDisturbanceWatch({
  documents,
  updates,
  voice,
}: Pick<Workspace, 'documents' | 'updates' | 'voice'>) {
  const wasJustPressed = watchPresses()

  /** A form keeps its words only as long as the page lives, wherever the cursor has gone since. */
  const typedInto = new Set<EventTarget>()
  addEventListener('input', ({ target }) => target && typedInto.add(target), { capture: true, passive: true })

  function isFormFilled() {
    for (const field of typedInto) if (!(field instanceof Node && field.isConnected)) typedInto.delete(field)
    return [...typedInto].some((field) => !isSearch(field) && hasText(textIn(field)))
  }

  function isAskingAboutDocument() {
    const { mdViewerPrompt, mdViewerAttachedFiles, mdViewerIsSending } = documents
    return mdViewerIsSending.value || hasText(mdViewerPrompt.value) || mdViewerAttachedFiles.value.length > 0
  }

  /** Somebody composes a prompt, or types anywhere else: a half-filled form is lost with a reload as well. */
  const isDisturbing = () =>
    updates.isUserWritingPrompt() || isAskingAboutDocument() || isTyping(document.activeElement) || isFormFilled()

  const isReadingAloud = () =>
    !voice.ttsPaused.value && (voice.ttsPlayingMsgId.value !== null || voice.ttsLoadingMsgId.value !== null)

  return { isDisturbing, isInUse: () => isDisturbing() || isReadingAloud() || wasJustPressed() }
}

/** The cursor stays in a field while another window is used. Without a word in it, nothing is lost there. */
function isTyping(element: Element | null) {
  const text = textIn(element)
  return text !== null && (document.hasFocus() || hasText(text))
}

const isSearch = (field: EventTarget) => field instanceof HTMLInputElement && field.type === 'search'

const NO_TEXT = ['button', 'checkbox', 'radio', 'range', 'color', 'file', 'submit', 'reset', 'image']

/** What stands in a field for words; nothing where it is none. */
function textIn(field: EventTarget | null): string | null {
  if (field instanceof HTMLInputElement) return NO_TEXT.includes(field.type) ? null : field.value
  if (field instanceof HTMLTextAreaElement) return field.value
  return field instanceof HTMLElement && field.isContentEditable ? field.textContent : null
}
