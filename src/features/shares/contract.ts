/** What other apps share into this one. */
export interface Shares {
  /** Takes what the browser's share menu has brought with the page's address. */
  consumeWebShareBatchIfPresent(): Promise<void>
  /** Takes what other apps have handed to the Android shell. */
  processIncomingShareEvents(): Promise<void>
}
