import { browsingEvents } from '@/features/browsing/events'
import { callEvents } from '@/features/connections/calls/events'
import { conversationEvents } from '@/features/conversations/events'
import { crmEvents } from '@/features/crm/events'
import { deliveryStep } from '@/features/delivery/events'
import { fileBridgeEvents } from '@/features/fileBridge/events'
import { createEventHandling } from '@/features/turns/events/eventHandling'
import type { TurnTexts } from '@/features/turns/turns'
import { voiceEvents } from '@/features/voice/events'
import type { Workspace } from '@/workspace'

/** Who acts on what the server tells: `turns` on all that is about a turn, else the room that it is about. */
export function createChatEvents(workspace: Workspace, { heardText, answerText }: TurnTexts) {
  const roomEvents = {
    ...browsingEvents(workspace),
    ...callEvents(workspace),
    ...conversationEvents(workspace),
    ...crmEvents(workspace),
    ...fileBridgeEvents(workspace),
    ...voiceEvents(workspace),
  }
  return createEventHandling(workspace, roomEvents, deliveryStep(workspace), heardText, answerText)
}
