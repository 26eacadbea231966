/** Quotes of messages, and the way back to them. */
export interface Replies {}
