/** What other apps share into this one, and prompts that move to the root project. */
export interface Shares {
  /** Takes what the browser's share menu has brought with the page's address. */
  consumeWebShareBatchIfPresent(): Promise<void>
  /** Takes what other apps have handed to the Android shell. */
  processIncomingShareEvents(): Promise<void>
  /** Goes to the root project and puts the prompt, else what is being written, into its composer. */
  transferPromptToTovinProject(prompt?: unknown): Promise<void>
}
