import { answerCard } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'

/** An answer that broke off goes on in a card of its own behind it, and no other is offered to be continued. */
export function goOnBehind({ conversations }: Pick<Workspace, 'conversations'>, answer: ChatMessage | undefined) {
  for (const card of conversations.messages.value) card.canResume = card.isRecovering = false
  const { isParallel, parallelConvId, parentConvId } = answer ?? {}
  return conversations.addCard(answerCard({ isParallel, parallelConvId, parentConvId }), answer)
}
