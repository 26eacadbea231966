/** How the open conversation is shown. */
export interface Transcript {}
