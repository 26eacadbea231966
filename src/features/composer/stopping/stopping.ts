import { ref, watch } from 'vue'
import { inTime, untilAnswered } from '@/platform/requests/patience'
import { isSentPrompt } from '@/wire/cards'
import type { Workspace } from '@/workspace'
import type { CancelKind, Composer } from '../contract'

type Neighbours = Pick<Workspace, 'conversations' | 'delivery' | 'queue' | 'server' | 'toast' | 'turns'>

const GHOST_TAP_MS = 850
const NEXT_PROMPT_AFTER_MS = 1200
const REQUEST_MS = 10_000
const REPEATED_AFTER_MS = 2500
const MEANT_FOR_MS = 5 * 60_000
const STOPPED = '*(İşlem kullanıcı tarafından durduruldu)*'

/** Ends turns and takes prompts away, after one question. */
export function createStopping(workspace: Neighbours) {
  const showConfirmCancelModal = ref(false)
  const confirmCancelType = ref<CancelKind>('stop')
  const confirmCancelTargetId = ref<string | null>(null)
  const confirmCancelPromptSnippet = ref('')
  let lastCancelActionTimestamp = 0
  let isStoppingAll = false

  const markCancelActionTime = () => void (lastCancelActionTimestamp = Date.now())
  const isCancelActionThrottled = () => Date.now() - lastCancelActionTimestamp < GHOST_TAP_MS

  function promptCancelAction(type: CancelKind, targetId: string | null = null, snippet = '') {
    confirmCancelType.value = type
    confirmCancelTargetId.value = targetId
    confirmCancelPromptSnippet.value = snippet
    isStoppingAll = false
    showConfirmCancelModal.value = true
  }

  function executeConfirmedCancel() {
    markCancelActionTime()
    showConfirmCancelModal.value = false
    const { queue, toast } = workspace
    const target = confirmCancelTargetId.value
    if (confirmCancelType.value === 'stop') doCancelMessage()
    else if (confirmCancelType.value === 'clearQueue') queue.doClearQueue()
    else if (target) queue.doRemoveFromQueue(target)
    if (isStoppingAll) toast.showGuideToast('🛑 Tüm istem sırası ve betik durduruldu.')
  }

  function cancelConfirmationDialog() {
    markCancelActionTime()
    showConfirmCancelModal.value = false
    confirmCancelTargetId.value = null
    confirmCancelPromptSnippet.value = ''
  }

  function cancelMessage() {
    markCancelActionTime()
    const { activeConversationId, messages } = workspace.conversations
    const prompt = messages.value.findLast(isSentPrompt)
    promptCancelAction('stop', activeConversationId.value, prompt?.text ?? '')
  }

  function doCancelMessage() {
    markCancelActionTime()
    const { queue, toast } = workspace
    const { activeConversationId, currentIdOf } = workspace.conversations
    const stopped = activeConversationId.value
    if (stopped) {
      // Otherwise what has not arrived yet would be sent once more.
      workspace.delivery.markPromptDeliveryAcked(stopped)
      workspace.turns.endTurn(stopped, { tools: 'CANCELLED', lastWords: STOPPED })
    }
    workspace.delivery.sendChatAction({ action: 'cancel', conversation_id: stopped })
    void requestStop(stopped, Date.now())
    if (!queue.messageQueue.value.length) return toast.showGuideToast('⏹ İstem yanıtı durduruldu.')
    toast.showGuideToast('⏹ Mevcut işlem durduruldu. Sırada bekleyen istem hazırlanıyor...')
    setTimeout(() => {
      const isStillOpen = stopped && activeConversationId.value === currentIdOf(stopped)
      if (isStillOpen && !workspace.turns.isGenerating.value) void queue.processNextInQueue()
    }, NEXT_PROMPT_AFTER_MS)
  }

  /** Without a network the answer goes on unseen: the request is repeated until it arrives or a new prompt follows. */
  function requestStop(conversationId: string | null, since: number) {
    const query = conversationId ? `?conversation_id=${encodeURIComponent(conversationId)}` : ''
    const ask = () => workspace.server.post(`/api/chat/cancel${query}`, undefined, inTime(REQUEST_MS))
    const hasNewPrompt = () => workspace.delivery.isInPromptStartupGraceWindow(conversationId, Date.now() - since)
    const isStillMeant = () => conversationId !== null && Date.now() - since <= MEANT_FOR_MS && !hasNewPrompt()
    return untilAnswered(ask, { pauseMs: REPEATED_AFTER_MS, isStillMeant })
  }

  function stopAllQueuedPrompts() {
    const { queue } = workspace
    queue.closeQueueCountdown()
    queue.clearQueue()
    isStoppingAll = showConfirmCancelModal.value && confirmCancelType.value === 'clearQueue'
  }

  function startStopping() {
    const { activeConversationId, currentIdOf } = workspace.conversations
    // The question was about the conversation that has just left the screen.
    watch(activeConversationId, (id) => {
      const target = confirmCancelTargetId.value
      const isAboutAnother = confirmCancelType.value === 'stop' && target !== null && currentIdOf(target) !== id
      if (showConfirmCancelModal.value && isAboutAnother) cancelConfirmationDialog()
    })
    // Or about what has gone on meanwhile: a yes would stop the next prompt, or take away one that has run.
    watch([showConfirmCancelModal, isStillThere], ([isAsked, isThere], [wasAsked, wasThere]) => {
      if (isAsked && wasAsked && wasThere && !isThere) cancelConfirmationDialog()
    })
  }

  function isStillThere(): boolean {
    const waiting = workspace.queue.displayedMessageQueue.value
    if (confirmCancelType.value === 'stop') return workspace.turns.isGenerating.value
    if (confirmCancelType.value === 'clearQueue') return waiting.length > 0
    return waiting.some(({ id }) => id === confirmCancelTargetId.value)
  }

  const offered = {
    showConfirmCancelModal,
    confirmCancelType,
    confirmCancelTargetId,
    confirmCancelPromptSnippet,
    promptCancelAction,
    executeConfirmedCancel,
    cancelConfirmationDialog,
    isCancelActionThrottled,
    markCancelActionTime,
    cancelMessage,
    doCancelMessage,
    stopAllQueuedPrompts,
  } satisfies Partial<Composer>
  return { offered, startStopping }
}
