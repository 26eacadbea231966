import type { ChatMessage } from '@/wire/conversations'
import type { ChatEvent, ChatEventOf, ChatEventType } from '@/wire/events'

/** What the steps that handle one event share; made anew for each event. */
export interface EventContext {
  /** The answer card that the event concerns. Empty until the card resolution has run, and when there is none. */
  currentMsg: ChatMessage | null
  /** The event names the open conversation. */
  isDirectConv(): boolean
  /** The event concerns a parallel sub-task or a queued prompt of the open conversation. */
  isSubtaskMatch(): boolean
  /** Either of the two. Every call looks anew: a handler may have changed the registry of running turns meanwhile. */
  concernsOpenView(): boolean
}

/** A handler answers this when later steps shall see its event too. */
export const GOES_ON = Symbol('the event goes on to the next step')
export type Outcome = typeof GOES_ON | void

/** Handlers by the type of their event. An event ends with its handler, unless that answers {@link GOES_ON}. */
export type EventHandlers = {
  [Type in ChatEventType]?: (event: ChatEventOf<Type>, context: EventContext) => Outcome
}

/** One step of the dispatch: either handlers by type, or something that every event passes through. */
export type DispatchStep = EventHandlers | ((event: ChatEvent, context: EventContext) => void)

/** Takes an event through the steps, in their order, until a handler ends it. */
export function dispatch(event: ChatEvent, steps: DispatchStep[], context: EventContext) {
  for (const step of steps) {
    if (typeof step === 'function') {
      step(event, context)
      continue
    }
    const handle = step[event.type] as ((event: ChatEvent, context: EventContext) => Outcome) | undefined
    if (handle && handle(event, context) !== GOES_ON) return
  }
}
