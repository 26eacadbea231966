import { ref, watch } from 'vue'
import { patiently } from '@/platform/requests/patience'
import { isSentPrompt, isStreamingAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { CancelKind, Composer } from '../contract'

type Neighbours = Pick<Workspace, 'catchingUp' | 'composer' | 'conversations' | 'queue' | 'running' | 'toast' | 'turns'>

const GHOST_TAP_MS = 850

/** The one question before a turn is ended or prompts are taken away. */
export function createStopQuestion(workspace: Neighbours) {
  const showConfirmCancelModal = ref(false)
  const confirmCancelType = ref<CancelKind>('stop')
  const confirmCancelTargetId = ref<string | null>(null)
  const confirmCancelPromptSnippet = ref('')
  let lastCancelActionTimestamp = 0
  let isStoppingAll = false
  /** The answer that is to be stopped, where it has to be found out which turn writes it. */
  let unclear: { id: string; isFoundOut: Promise<unknown> } | null = null

  const markCancelActionTime = () => void (lastCancelActionTimestamp = Date.now())
  const isCancelActionThrottled = () => Date.now() - lastCancelActionTimestamp < GHOST_TAP_MS

  function promptCancelAction(type: CancelKind, targetId: string | null = null, snippet = '') {
    confirmCancelType.value = type
    confirmCancelTargetId.value = targetId
    confirmCancelPromptSnippet.value = snippet
    isStoppingAll = false
    unclear = null
    showConfirmCancelModal.value = true
  }

  function executeConfirmedCancel() {
    markCancelActionTime()
    showConfirmCancelModal.value = false
    const { composer, queue, toast } = workspace
    const target = confirmCancelTargetId.value
    if (unclear) void stopWhenClear(unclear)
    else if (confirmCancelType.value === 'stop') composer.doCancelMessage(target)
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

  function cancelMessage(pressed?: ChatMessage) {
    markCancelActionTime()
    const { catchingUp, conversations } = workspace
    const { activeConversationId, messages } = conversations
    const isOwn = (card: ChatMessage) => isStreamingAnswer(card) && !card.parallelConvId
    const answer = pressed ?? messages.value.findLast(isOwn)
    const prompt = workspace.turns.getLinkedUserPrompt(answer) ?? messages.value.findLast(isSentPrompt)
    promptCancelAction('stop', answer?.parallelConvId || activeConversationId.value, prompt?.text ?? '')
    // A conversation has one turn of its own: which answers sub-tasks write, a page that has just begun may not know.
    if (pressed && isOwn(pressed) && messages.value.filter(isOwn).length > 1)
      unclear = { id: pressed.id, isFoundOut: patiently(catchingUp.checkActiveChatStatus(true)) }
  }

  async function stopWhenClear({ id, isFoundOut }: NonNullable<typeof unclear>) {
    const { composer, conversations, toast } = workspace
    const openId = conversations.activeConversationId.value
    const isKnown = await isFoundOut
    const answer = conversations.messages.value.find((card) => card.id === id)
    if (isKnown && answer) composer.doCancelMessage(answer.parallelConvId || openId)
    else toast.showGuideToast('Yanıt durdurulamadı: sunucuya ulaşılamadı.')
  }

  function stopAllQueuedPrompts() {
    const { queue } = workspace
    queue.closeQueueCountdown()
    queue.clearQueue()
    isStoppingAll = showConfirmCancelModal.value && confirmCancelType.value === 'clearQueue'
  }

  function startAsking() {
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
    const target = confirmCancelTargetId.value
    const waiting = workspace.queue.displayedMessageQueue.value
    // Another answer may go on beside it.
    if (confirmCancelType.value === 'stop')
      return (
        target !== null && workspace.conversations.currentIdOf(target) in workspace.running.runningConversations.value
      )
    if (confirmCancelType.value === 'clearQueue') return waiting.length > 0
    return waiting.some(({ id }) => id === target)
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
    stopAllQueuedPrompts,
  } satisfies Partial<Composer>
  return { offered, startAsking }
}
