/** Where the reader is in each conversation, here and on the other devices. */
export interface Reading {}
