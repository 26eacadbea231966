/** What lies over the page, in which order, and what the back key closes. */
export interface Overlays {}
