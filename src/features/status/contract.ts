/** Asks for the state of the open turn while the socket is silent. */
export interface Status {}
