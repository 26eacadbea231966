import { computed, ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Topics } from '../contract'
import type { OpenConversation } from '../opening/openConversation'
import type { NextPartNeighbours } from './nextPart'
import { nextPartNumber, partNumberIn } from './partNumbers'

/** A topic that has outgrown its conversation, or whose conversation is closed, goes on in a fresh one. */
export function createTopics(workspace: NextPartNeighbours, view: OpenConversation) {
  const { activeConversationId, activeConversationTitle, activeConversationIsClosed } = view.cells
  const activeNextPartNumber = ref(1)
  const isRollingOverConversation = ref(false)
  const isContinuingTopic = ref(false)
  const cells = { activeNextPartNumber, isRollingOverConversation, isContinuingTopic }
  const nextPart = later(async () => (await import('./nextPart')).createNextPart(workspace, view, cells))
  const listed = () => workspace.conversations.conversations.value
  const openEntry = () => listed().find(({ id }) => id === activeConversationId.value)

  const activeConversationPartNumber = computed(
    () => partNumberIn(activeConversationTitle.value) ?? openEntry()?.part_number ?? null,
  )
  const nextConversationPartNumber = computed(() => {
    const open = {
      id: activeConversationId.value ?? '',
      title: activeConversationTitle.value,
      is_closed: activeConversationIsClosed.value,
    }
    return nextPartNumber(open, listed(), activeNextPartNumber.value)
  })

  const topics: Topics = {
    ...cells,
    activeConversationPartNumber,
    nextConversationPartNumber,
    ...offer(nextPart, 'continueTopicConversation', 'rolloverToNewConversation'),
  }
  return { ...topics, announceNextPart: (number: number) => void (activeNextPartNumber.value = number) }
}
