import { reactive, ref } from 'vue'
import { later, offer } from '@/platform/later'
import { createJoining } from './cards/joining'
import { createLinks } from './cards/links'
import type { Turns } from './contract'
import type { Neighbours } from './neighbours'
import { type AnswerText, createAnswerText } from './text/answerText'
import { createHeardText, type HeardText } from './text/heardText'
import { createTurnOnShow } from './turnOnShow'

/** What running turns have said, and the way of that into their cards. */
export interface TurnTexts {
  heardText: HeardText
  answerText: AnswerText
}

export function createTovinTurnsModule(
  workspace: Neighbours,
  /** Fetches what acts on the server's events. */
  loadEvents: () => Promise<(texts: TurnTexts) => Pick<Turns, 'handleChatEvent' | 'ensureActiveTurnInMessages'>>,
): Turns {
  const heardText = createHeardText()
  const answerText = createAnswerText(workspace, heardText.of)
  const events = later(async () => (await loadEvents())({ heardText, answerText }))

  return {
    ...createTurnOnShow(workspace, answerText),
    chatEffort: ref('auto'),
    chatModel: ref('auto'),
    ...offer(events, 'handleChatEvent', 'ensureActiveTurnInMessages'),
    whenEventsAreHeard: (act) => (events.arrived ? act() : void events().then(act)),
    contextHeavyWarningByConv: reactive({}),
    ...createJoining(workspace),
    ...createLinks(workspace),
    ...answerText.operations,
  }
}
