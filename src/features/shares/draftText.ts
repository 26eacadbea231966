import { nextTick, watch } from 'vue'
import { shell } from '@/platform/shell'
import { putCaretAtEnd } from '@/platform/typing'
import { MEDIA_URL_REGEX } from '@/text/mediaLinks'
import type { Workspace } from '@/workspace'
import { hasExportLines, sanitizeSharedText } from './sharedText'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'lab' | 'projects' | 'screens'>

/** A web view that has just come to the front may drop the first focus. */
const FOCUS_AGAIN_MS = 220

export type DraftText = ReturnType<typeof createDraftText>

/** For a share, which may arrive while somebody writes: the caret stays where it is. */
export const gently = { preserveCaretIfFocused: true, retryForNative: true }

/** How texts from outside come into the composer, and its field into use. */
export function createDraftText(workspace: Neighbours) {
  let shareFocusRetryTimer: ReturnType<typeof setTimeout> | undefined

  function cleanWhatsAppBoilerplateFromDraftIfPresent() {
    const { inputPrompt, setDraft } = workspace.composer
    if (hasExportLines(inputPrompt.value)) setDraft(sanitizeSharedText(inputPrompt.value, true))
  }

  function appendSharedTextToDraft(sharedText: string, hasFileAttachment = false) {
    const { inputPrompt, setDraft } = workspace.composer
    const text = sanitizeSharedText(sharedText, hasFileAttachment)
    if (!text) return
    followMediaLink(text)
    const draft = inputPrompt.value
    if (draft.includes(text)) return
    // An indented first line stays one.
    const between = /^\s/.test(text) ? '\n' : ' '
    const space = draft.trim() && !/\s$/.test(draft) ? between : ''
    // Whoever writes on does so behind the link, not into it.
    const end = /https?:\/\/\S/i.test(text) ? ' ' : ''
    setDraft((draft.trim() && draft) + space + text + end)
    focusChatInputWithCaretAtEnd()
  }

  function followMediaLink(text: string) {
    const { conversations, projects } = workspace
    const isInRoot = (projects.selectedProject.value?.id ?? 'tovin') === 'tovin' && !projects.selectedSubproject.value
    const { activeConversationId, isStatelessOrCatalogConv } = conversations
    if (!isInRoot || !MEDIA_URL_REGEX.test(text) || isStatelessOrCatalogConv(activeConversationId.value)) return
    const catalog = conversations.resolveTargetMediaConversation()
    if (!catalog || catalog.id === activeConversationId.value) return
    void conversations.loadConversation(catalog.id, { userTriggered: true })
  }

  function focusChatInputWithCaretAtEnd({ preserveCaretIfFocused = false, retryForNative = false } = {}) {
    void nextTick(() => focusField(!preserveCaretIfFocused))
    if (!retryForNative) return
    clearTimeout(shareFocusRetryTimer)
    shareFocusRetryTimer = setTimeout(() => focusField(false), FOCUS_AGAIN_MS)
  }

  function focusField(movesCaret: boolean) {
    const { composer, lab, screens } = workspace
    const isChatShown = screens.activeMainScreen.value === 'chat'
    if (lab.showDuviVozModal.value || !isChatShown) return
    composer.isChatInputFocused.value = true
    const field = composer.chatTextarea.value
    if (!field) return void watch(composer.chatTextarea, () => focusField(movesCaret), { once: true, flush: 'post' })
    const hadFocus = field === document.activeElement
    if (!hadFocus) field.focus({ preventScroll: true })
    if (!hadFocus || movesCaret) putCaretAtEnd(field)
    shell.run('showKeyboard', [])
  }

  return {
    cleanWhatsAppBoilerplateFromDraftIfPresent,
    appendSharedTextToDraft,
    followMediaLink,
    focusChatInputWithCaretAtEnd,
  }
}
