import type { DispatchStep } from '@/features/turns/events/dispatch'
import type { Workspace } from '@/workspace'
import { acknowledgedBy } from './acknowledgement'

/** What each event tells of the prompts that are on their way to the server: it has them, or refuses one. */
export function deliveryStep({
  conversations: { activeConversationId },
  delivery: { onTheirWay },
}: Pick<Workspace, 'conversations' | 'delivery'>): DispatchStep {
  return (event, { concernsOpenView }) => {
    const prompts = onTheirWay.all()
    const refused = event.type === 'error' && prompts.find(({ id }) => id === event.item_id)
    if (refused) onTheirWay.giveUpOnSocket(refused)
    onTheirWay.settle(acknowledgedBy(event, prompts, activeConversationId.value, concernsOpenView))
  }
}
