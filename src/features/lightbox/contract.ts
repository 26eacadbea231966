/** Pictures in full size. */
export interface Lightbox {}
