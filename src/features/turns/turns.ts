import { reactive, ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import { createActiveTurn } from './cards/activeTurn'
import { createJoining } from './cards/joining'
import type { Turns } from './contract'
import { createAnswerText } from './text/answerText'
import { createHeardText } from './text/heardText'
import { createTurnOnShow } from './turnOnShow'

export function createTovinTurnsModule(workspace: Workspace): Turns {
  const heardText = createHeardText()
  const answerText = createAnswerText(workspace, heardText.of)
  const events = later(async () =>
    (await import('./events/eventHandling')).createEventHandling(workspace, heardText, answerText),
  )

  return {
    ...createTurnOnShow(workspace, answerText),
    chatEffort: ref('auto'),
    chatModel: ref('auto'),
    ...offer(events, 'handleChatEvent'),
    whenEventsAreHeard: (act) => (events.arrived ? act() : void events().then(act)),
    contextHeavyWarningByConv: reactive({}),
    ...createActiveTurn(workspace),
    ...createJoining(workspace),
    ...answerText.operations,
  }
}
