/** Pictures in full size. */
export interface Lightbox {
  openLightbox(url: string, name?: string): void
}
