import type { Reactive, Ref } from 'vue'
import type { Attachment } from '@/wire/attachments'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEvent } from '@/wire/events'
import type { ReplyTo } from '@/wire/prompts'
import type { ServerTask, ToolCall } from '@/wire/tasks'

/** The life of a turn: what the server's events do to the open conversation's cards, and what runs meanwhile. */
export interface Turns extends TurnOnShow, TurnLinks {
  /** What every prompt carries along; nothing changes them. */
  chatEffort: Ref<string>
  chatModel: Ref<string>
  /** The last warning that a conversation has grown too long for its model, by conversation. */
  contextHeavyWarningByConv: Reactive<Record<string, ContextWarning>>

  /** Handles one event of the chat socket to its end. */
  handleChatEvent(event: ChatEvent): void
  /**
   * Acts at once when events can be handled, else as soon as their code has come. The socket opens then: what it brought
   * earlier would be done after the transcript that holds it already.
   */
  whenEventsAreHeard(act: () => void): void

  /** Finds or makes the two cards of a running turn, if its conversation is open. */
  ensureActiveTurnInMessages(
    promptText?: string,
    queueItemId?: string | null,
    targetConvId?: string | null,
    isVoice?: boolean,
    attachments?: Attachment[],
    replyTo?: ReplyTo | null,
  ): void
  /**
   * Shows that a prompt joins the running turn of the open conversation, or that of a sub-task beside it, and answers the
   * card that it stands on. One that is new stands there even if the prompt before it has the same words.
   */
  joinRunningTurn(
    addition: { text: string; reply: ReplyTo | null; isNew?: boolean },
    turnOf?: string | null,
  ): ChatMessage
  /** Adds text to a card with the next commit, at most one every 38 ms. */
  applyStreamingTextDelta(card: ChatMessage | null, delta: string, conversationId?: string | null): void
  /** Commits the waiting text of one card, or of all, at once. */
  flushStreamingTextDelta(card?: ChatMessage | null): void
  /** After a transcript has come on screen: its running answers go on where they are by now. */
  catchUpAnswers(conversationId: string): void
  /** Cuts earlier answers that the agent repeats from the start of a text. */
  stripReplayedPriorTovinText(text: string, card?: ChatMessage | null): string
}

/** Which prompt belongs to which answer. */
export interface TurnLinks {
  /** It waits no longer. */
  isAskedPrompt(message: ChatMessage | null | undefined): message is ChatMessage
  getLinkedTovinMessage(prompt: ChatMessage | null | undefined): ChatMessage | null
  getLinkedUserPrompt(answer: ChatMessage | null | undefined): ChatMessage | null
  /** True for the one prompt that is being answered now. */
  isPromptActiveStreaming(prompt: ChatMessage | null | undefined): boolean
}

export interface ContextWarning {
  tokens?: number
  message?: string
  health?: unknown
}

/** What the turn does at this moment. What is left out stays as it is. */
export interface TurnStep {
  status?: string
  tool?: ToolCall | null
}

/** How an answer comes to its end. */
export interface Ending {
  /** What is said of the tools that it still used. */
  tools?: 'DONE' | 'CANCELLED'
  /** Stands below what was said. */
  lastWords?: string
  /** The server does not know of it yet, and tells more. */
  isAhead?: boolean
  /** ISO text; without it, now. */
  finishedAt?: string
  /** All of it, for a conversation that is not on show: there it was not heard to its end. */
  answer?: string
}

/** The turn of the open conversation, as everybody sees it. It runs as long as the registry of running turns says so. */
export interface TurnOnShow {
  /** It is being answered. */
  isGenerating: Readonly<Ref<boolean>>
  /** Its live status line; empty when none runs. */
  chatStatusText: Readonly<Ref<string>>
  /** The tool that it uses at this moment. */
  chatActiveTool: Readonly<Ref<ToolCall | null>>
  /** For how many whole seconds it has been running; the last value stays after it. */
  chatElapsedSec: Readonly<Ref<number>>
  /** Another conversation has come on show, or something has begun or ended in this one. */
  followRegistry(hasEnded?: boolean): void
  /**
   * A stored transcript does not say which answers sub-tasks write, nor the server's list of tasks beside which
   * conversation one runs. Finds it out for the open conversation, and answers whether an answer is left there that
   * nobody writes: its end came while the transcript was on its way.
   */
  linkSubTasks(): boolean
  /** It runs, and enters the registry if it is not there. An earlier start, in epoch seconds or milliseconds, counts. */
  showTurn(turn?: TurnStep & { startedAt?: number | null }): void
  /** Tells only what it does now. */
  showTurnStep(step: TurnStep): void
  /**
   * What the server says about a turn that runs or waits, whichever way it says it: registry, status line and answer
   * follow. `otherwise` is the status line where the task does not tell what it does. `isStored` says that the stored
   * transcript has just come with it: the answer that is being written there is the task's.
   */
  followTask(conversationId: string, task: ServerTask, otherwise?: string, isStored?: boolean): void
  /** The turn is over, for whatever reason: in the registry, in the status line, and on its answer if that is on show. */
  endTurn(conversationId: string, ending?: Ending & { card?: ChatMessage | null }): void
}
