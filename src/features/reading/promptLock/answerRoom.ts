import { ref, watch } from 'vue'
import type { Workspace } from '@/workspace'
import type { ChatView } from '../scrolling/chatView'
import { ANSWER_ROOM } from '../scrolling/thresholds'

export type AnswerRoom = ReturnType<typeof createAnswerRoom>

/** The last answer stands in a room of its own: it grows in sight, and nothing moves when it ends short. */
export function createAnswerRoom(workspace: Pick<Workspace, 'conversations' | 'transcript'>, view: ChatView) {
  const height = ref(0)
  const lastBegun = () => workspace.transcript.visibleMessages.value.findLast(({ isQueued }) => !isQueued)?.id

  return {
    make: () => (height.value = Math.round(view.measures().clientHeight * ANSWER_ROOM)),
    /** The space below the last card goes: what is on screen stays where it is. */
    absorbSpace(space: number) {
      const card = view.cardOf(lastBegun())
      if (card) height.value = Math.round(card.height + space)
    },
    /** How much of it the answer leaves empty. */
    spare() {
      const element = height.value ? view.cardOf(lastBegun())?.element : undefined
      if (!element?.lastElementChild) return 0
      return element.getBoundingClientRect().bottom - element.lastElementChild.getBoundingClientRect().bottom
    },
    leastHeightOf: (messageId: string) => (height.value && messageId === lastBegun() ? height.value : 0),
    followConversation: () => watch(workspace.conversations.activeConversationId, () => (height.value = 0)),
  }
}
