import { computed, ref, watch } from 'vue'
import { isPrompt, isSentPrompt } from '@/wire/cards'
import type { Workspace } from '@/workspace'
import type { ChatView } from '../scrolling/chatView'
import { ABOVE_TOP_PX, ANSWER_ROOM, END, READING_LINE_PX, STILL_PX } from '../scrolling/thresholds'

export type PromptPlace = ReturnType<typeof createPromptPlace>

/** Which of the prompts the reader is with. */
export function createPromptPlace(workspace: Pick<Workspace, 'conversations' | 'transcript'>, view: ChatView) {
  const cards = () => workspace.conversations.messages.value
  const userPromptsList = computed(() => cards().filter(isPrompt))
  const userPromptCount = computed(() => userPromptsList.value.length)
  /** Of every card the prompt that it belongs to: the chat asks with each frame while it scrolls. */
  const promptIndexes = computed(() => {
    let index = -1
    return new Map<string | undefined, number>(cards().map((card) => [card.id, isPrompt(card) ? ++index : index]))
  })
  const activePromptNavIndex = ref(0)
  const isCurrentPromptAboveTop = ref(false)
  /**
   * The last step that the navigator made, when, and where it has put the chat. A second press soon after it goes on
   * from there; and while the chat stands there, the reader is with that prompt: near the end, several are in sight.
   */
  const lastStep = { index: -1, at: 0, top: NaN }
  let frame = 0

  const limited = (index: number) => Math.max(0, Math.min(index, userPromptCount.value - 1))
  const safePromptNavIndex = computed(() => limited(activePromptNavIndex.value))

  /** The prompt's card begins above the upper edge; unknown while it is not drawn. */
  function beginsAbove(index: number): boolean | undefined {
    const card = view.cardOf(userPromptsList.value[index]?.id)
    return card ? card.top < -ABOVE_TOP_PX : undefined
  }

  function updatePromptNavOnScroll(forceToBottom = false) {
    if (userPromptCount.value && !view.chatContainer.value) return
    if (forceToBottom) forgetStep()
    const isAtStep = Math.abs(view.measures().scrollTop - lastStep.top) <= STILL_PX
    const isWithLast = forceToBottom || view.isChatNearBottom(END.lastPrompt)
    activePromptNavIndex.value = limited(isAtStep ? lastStep.index : isWithLast ? Infinity : promptOnLine())
    isCurrentPromptAboveTop.value = beginsAbove(activePromptNavIndex.value) ?? false
  }

  function promptOnLine(): number {
    const drawn = workspace.transcript.visibleMessages.value
    const card = view.firstBelow(READING_LINE_PX, drawn)
    const index = promptIndexes.value.get((card?.message ?? drawn.at(-1))?.id) ?? 0
    // Above the prompt that was sent last, the end of the answer before it stays in sight.
    const isPast = card && !isPrompt(card.message) && card.bottom < view.measures().clientHeight * (1 - ANSWER_ROOM)
    return isPast && index + 1 === userPromptsList.value.findLastIndex(isSentPrompt) ? index + 1 : index
  }

  function schedulePromptNavUpdateOnScroll() {
    frame ||= requestAnimationFrame(() => {
      frame = 0
      updatePromptNavOnScroll()
    })
  }

  const forgetStep = () => Object.assign(lastStep, { index: -1, at: 0, top: NaN })

  function reset() {
    activePromptNavIndex.value = 0
    isCurrentPromptAboveTop.value = false
    forgetStep()
  }

  function followPrompts() {
    const { activeConversationId, loadedConversationId, updateConversation } = workspace.conversations
    watch(activeConversationId, reset, { flush: 'sync' })
    watch(userPromptCount, (count) => {
      activePromptNavIndex.value = limited(view.chatUserScrolledUp.value ? activePromptNavIndex.value : Infinity)
      const id = activeConversationId.value
      // While another conversation comes on screen, the transcript is empty and says nothing.
      if (id && id === loadedConversationId.value && count)
        updateConversation(id, { turn_count: count, msg_count: count })
    })
  }

  return {
    userPromptsList,
    userPromptCount,
    activePromptNavIndex,
    safePromptNavIndex,
    isCurrentPromptAboveTop,
    canNavigatePromptPrev: computed(() => safePromptNavIndex.value > 0 || isCurrentPromptAboveTop.value),
    lastStep,
    limited,
    beginsAbove,
    updatePromptNavOnScroll,
    syncPromptNavToLatest: () => updatePromptNavOnScroll(true),
    schedulePromptNavUpdateOnScroll,
    followPrompts,
  }
}
