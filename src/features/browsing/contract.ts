/** Reads web pages for the agents, from this device. */
export interface Browsing {}
