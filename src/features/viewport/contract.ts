/** Keeps what is written above the keyboard. */
export interface Viewport {}
