/** Tells the owner what happened, and leads to it. */
export interface Notices {}
