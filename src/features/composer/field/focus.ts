import { computed, nextTick, ref } from 'vue'
import { isWriting, putCaretAtEnd } from '@/platform/typing'
import type { Workspace } from '@/workspace'
import type { Composer } from '../contract'
import type { Field } from './field'
import { followTouches } from './fieldTouches'

type Neighbours = Pick<
  Workspace,
  | 'attachments'
  | 'composer'
  | 'conversations'
  | 'notices'
  | 'overlays'
  | 'reading'
  | 'screens'
  | 'updates'
  | 'viewport'
  | 'voice'
>

export type Focus = ReturnType<typeof createFocus>

const TOOLBAR_MS = 800
/** The keyboard slides in and out; meanwhile the browser may move the page and the chat. */
const KEYBOARD_COMES_MS = [80, 220]
const KEYBOARD_GOES_MS = [60, 250]
const SHELL_KEYBOARD = 40
const LED_MS = 900

/** Whether the field is in use, and what follows from it for the keyboard, the chat and the page. */
export function createFocus(workspace: Neighbours, field: Field) {
  const isChatInputFocused = ref(false)
  const isKeyboardOpen = ref(false)
  const isToolbarInteracting = ref(false)
  let toolbarTimer: ReturnType<typeof setTimeout> | undefined
  let isLedUntil = 0
  const isBlank = () => !field.inputPrompt.value.trim()

  function focusChatInput(event?: Event) {
    if (event?.target instanceof Element && event.target.closest('button')) return
    // While a spoken draft is open, it is written there.
    if (workspace.voice.voiceDraftCardOpen.value) return workspace.voice.voiceDraftTextarea.value?.focus()
    field.syncChatTextareaDomWithState()
    workspace.updates.cancelPendingAutoUpdateTimers()
    isChatInputFocused.value = true
    focusField()
    void nextTick(() => {
      field.syncChatTextareaDomWithState()
      focusField()
    })
  }

  function focusField() {
    const element = field.chatTextarea.value
    if (!element || field.hasFocus()) return
    // Whoever has only pressed a button goes on at his caret. A text that came since has none.
    const { anchorNode, isCollapsed } = getSelection()!
    const hasCaret = isCollapsed && element.contains(anchorNode)
    element.focus({ preventScroll: true })
    if (!hasCaret) putCaretAtEnd(element)
  }

  /** Lowers the keyboard, too. */
  function blurChatInput() {
    isChatInputFocused.value = false
    field.chatTextarea.value?.blur()
  }

  function onChatInputFocus() {
    if (field.chatTextarea.value) keepFromScrollingThePage(field.chatTextarea.value)
    field.syncChatTextareaDomWithState()
    isChatInputFocused.value = true
    field.postponeUpdates()
    workspace.notices.clearChatNotification()
    workspace.viewport.resetAllScrolls()
    tellLayout()
    keepReadingPlace()
  }

  function onChatInputBlur() {
    workspace.voice.saveCurrentVoiceAndPromptDrafts()
    const { showAttachmentMenu, showQueuedActions } = workspace.composer
    if (isToolbarInteracting.value || showAttachmentMenu.value || showQueuedActions.value) return
    isChatInputFocused.value = false
    isKeyboardOpen.value = shellKeyboardHeight() > SHELL_KEYBOARD
    if (!isKeyboardOpen.value) {
      workspace.viewport.resetAllScrolls()
      workspace.viewport.dropKeyboard()
      tellLayout()
    }
    for (const delay of KEYBOARD_GOES_MS) setTimeout(workspace.viewport.resetAllScrolls, delay)
    workspace.reading.showWayDown()
  }

  function onKeyboardOpened() {
    isChatInputFocused.value = isKeyboardOpen.value = true
    workspace.viewport.resetAllScrolls()
    keepReadingPlace()
  }

  function onKeyboardClosed() {
    isKeyboardOpen.value = false
    if (isBlank()) blurChatInput()
    workspace.reading.showWayDown(45)
  }

  /** The chat is on its way to a card: the keyboard that comes along does not bring it back. */
  function focusWhileLed() {
    isLedUntil = Date.now() + LED_MS
    focusChatInput()
  }

  function keepReadingPlace() {
    if (Date.now() < isLedUntil) return
    for (const delay of KEYBOARD_COMES_MS) setTimeout(workspace.viewport.resetAllScrolls, delay)
    workspace.reading.keepPlaceWhileKeyboardComes(KEYBOARD_COMES_MS)
  }

  function markToolbarInteraction(durationMs = TOOLBAR_MS) {
    clearTimeout(toolbarTimer)
    isToolbarInteracting.value = durationMs > 0
    if (durationMs > 0) toolbarTimer = setTimeout(() => (isToolbarInteracting.value = false), durationMs)
  }

  function handleTextareaKeydown(event: KeyboardEvent) {
    if (event.key !== 'Enter') return
    if (!event.ctrlKey && !event.metaKey) return field.adjustTextareaHeight()
    event.preventDefault()
    workspace.composer.handleSendAction(event)
  }

  /** Words that are typed beside all fields are meant for the prompt, as what is pasted there is: also after signing in. */
  function takeWords(event: KeyboardEvent) {
    const { composer, conversations, overlays, screens } = workspace
    const { key, altKey } = event
    const isOrder = event.ctrlKey || event.metaKey
    const maySend = composer.hasSendableContent.value && !composer.showQueuedActions.value
    const isSent = key === 'Enter' && isOrder && !event.defaultPrevented && maySend
    // Some signs are written with Alt, or with AltGr, which may count as Ctrl and Alt. Ctrl and V bring words, too.
    const isSign = /^\S$/u.test(key) && (altKey || !isOrder || /v/i.test(key))
    const element = field.chatTextarea.value
    const isInReach = element?.closest('[inert]') === null
    if (!(isSign || isSent) || isWriting() || !isInReach || !screens.isChatInSight() || overlays.isPageCovered()) return
    if (isSent) return handleTextareaKeydown(event)
    // On a tablet the list may lie over the chat.
    conversations.isMobileSidebarOpen.value = false
    focusChatInput()
  }

  // What the empty field says.

  const isIdle = computed(
    () =>
      isBlank() &&
      !isChatInputFocused.value &&
      !isKeyboardOpen.value &&
      !isTyping() &&
      !workspace.composer.editedPrompt.value,
  )
  const isTyping = () => workspace.voice.isTypingWithKeyboard.value

  const placeholder = computed(() => {
    if (workspace.composer.editingQueuedMessage.value) return 'Sıradaki istemi güncelle ve kaydet...'
    if (workspace.composer.editingPromptMessage.value) return 'Mevcut istemi güncelle ve kaydet...'
    if (!isChatInputFocused.value && !isTyping()) return ''
    const hasFiles = workspace.attachments.attachedFiles.value.length > 0
    return hasFiles ? 'Ekli dosya hakkında isteminizi yazın...' : 'İsteminizi buraya yazın...'
  })

  function startFocus() {
    window.addEventListener('tovin-keyboard-opened', onKeyboardOpened)
    window.addEventListener('tovin-keyboard-closed', onKeyboardClosed)
    window.addEventListener('keydown', takeWords)
    followTouches({ isInUse: () => isChatInputFocused.value || field.hasFocus(), tappedOutside: blurChatInput })
  }

  const offered = {
    isChatInputFocused,
    isKeyboardOpen,
    isToolbarInteracting,
    markToolbarInteraction,
    placeholder,
    isIdle,
    focusChatInput,
    blurChatInput,
    onChatInputFocus,
    onChatInputBlur,
    handleTextareaKeydown,
  } satisfies Partial<Composer>
  return { offered, startFocus, focusWhileLed }
}

const tellLayout = () => window.dispatchEvent(new Event('app-viewport-resize'))

const shellKeyboardHeight = () =>
  parseInt(document.documentElement.style.getPropertyValue('--native-keyboard-height'), 10) || 0

/** A browser brings a focused field into view by moving the page, which stands where it should already. */
function keepFromScrollingThePage(field: HTMLElement) {
  const stay = () => {}
  Object.assign(field, { scrollIntoView: stay, scrollIntoViewIfNeeded: stay })
}
