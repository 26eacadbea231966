/** What other apps share into this one. */
export interface Shares {}
