/** Keeps the page and the Android package up to date. */
export interface Updates {}
