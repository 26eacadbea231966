import { shallowRef, type Ref } from 'vue'

/** A picture with an address to try when its own fails, and its title in both languages. */
export interface TitledPicture {
  src: string
  fallback: string
  tr: string
  gr: string
}

export interface Lightbox {
  picture: Readonly<Ref<TitledPicture | null>>
  openImageLightbox(picture: TitledPicture): void
  closeImageLightbox(): void
}

export function createLightbox(): Lightbox {
  const picture = shallowRef<TitledPicture | null>(null)
  return {
    picture,
    openImageLightbox: (shown) => (picture.value = shown),
    closeImageLightbox: () => (picture.value = null),
  }
}
