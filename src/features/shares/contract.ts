/** What other apps share into this one, and prompts that move to the root project. Nothing here sends a prompt. */
export interface Shares extends Intake, SharedText, RootProject {}

interface Intake {
  /** Takes what the browser's share menu has brought with the page's address. It waits there until the device is admitted. */
  consumeWebShareBatchIfPresent(): Promise<void>
  /** Takes what other apps have handed to the Android shell. */
  processIncomingShareEvents(): Promise<void>
  /** Opens the conversation that shared content belongs to, most likely. */
  ensureMostRecentOpenConversationForShare(sharedText?: string): Promise<void>
  /** A shared file is still on its way into the composer: says so again, and its prompt has to wait. */
  holdsPromptBack(): boolean
  /** Lets the Android shell say when something was shared. */
  startShares(): void
}

interface SharedText {
  /** Puts the text behind what is being written, once. A promise: when it stands there. */
  appendSharedTextToDraft(text: string, hasFileAttachment?: boolean): void | Promise<void>
  /** In the root project, a link to a post or a video leads to the conversation that collects them. */
  followMediaLink(text: string): void
}

interface RootProject {
  /** Goes to the root project and puts the prompt, else what is being written, into its composer. */
  transferPromptToTovinProject(prompt?: unknown): Promise<void>
}
