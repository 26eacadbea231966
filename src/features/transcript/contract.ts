import type { ComputedRef, Ref } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { GrowingText } from './markdown/growingText'

/** How the open conversation is shown: which cards, what they say, and what happens where one taps on an answer. */
export interface Transcript extends MessageWindow, Markdown, LiveAction, AnswerActions {}

/** Only the newest cards are drawn. */
interface MessageWindow {
  /** How many of them. */
  visibleMessageLimit: Ref<number>
  /** In the order in which they are drawn: the prompts that wait come last. */
  visibleMessages: ComputedRef<ChatMessage[]>
  hiddenMessagesCount: ComputedRef<number>
  /** Prompts that were asked, without those that wait: all, those drawn, and the others. */
  currentTurnCount: ComputedRef<number>
  visiblePromptsCount: ComputedRef<number>
  hiddenPromptsCount: ComputedRef<number>
  /** Draws more cards above the others; what is on screen stays where it is. */
  loadOlderMessages(step?: number): void
  showAllMessages(): void
  /** Widens the window so far that this card is drawn, with a few before it. */
  revealMessage(id: string): void
}

interface Markdown {
  /** Safe HTML for the Markdown of answers, directives and documents. It shows plain text until the engine is there. */
  renderMarkdown(text: string): string
  /** Fetches the engine. Resolves when it is there, or when there is no use in waiting for it any longer. */
  prepareMarkdown(): Promise<void>
  /**
   * Begins to render a text that is still being written; null until the engine is there. Another function stands here
   * when a part of the engine has arrived, and what is on screen is due again.
   */
  startGrowingText: ComputedRef<(() => GrowingText) | null>
}

/** What the running turn does at this moment, on its answer's card. */
interface LiveAction {
  getLiveActionHeader(message: ChatMessage): string
  getLiveActionBadge(message: ChatMessage): string
  /** Never empty. */
  getLiveActionDetail(message: ChatMessage): string
  toggleMessageThought(message: ChatMessage): void
  /** With the next render, shows the end of every open panel with thoughts or output of tools. */
  scrollThoughtContainers(): void
}

interface AnswerActions {
  /** The one listener for clicks on rendered answers: code blocks, pictures, and links of every kind. */
  handleProseClick(event: MouseEvent): void
  /** Listens for presses on the buttons that send a code block as a message; runs once, when the page mounts. */
  startHoldToSend(): Promise<void>
}

/** To whom a code block would be sent, as far as the answer says it. */
export interface HoldRecipient {
  isViber: boolean
  isGroup: boolean
  groupName: string
  recipientDigits: string
  displayName: string
  /** More than one could be meant; then the user must say which. */
  ambiguous: boolean
  candidatesHint: string
}
