import type { Reactive, Ref } from 'vue'
import type { Attachment } from '@/wire/attachments'
import type { Point } from './zoom'

export interface LightboxGalleryItem {
  url: string
  name: string
  /** The record that it was made from. */
  ref?: Attachment
}

/** The way to pictures in full size. */
export interface Lightbox {
  showLightbox: Ref<boolean>
  /** Opens a picture; with the list in which it stands, at which place, one can turn to the other pictures. */
  openLightbox(url: string, name?: string, list?: Attachment[] | null, index?: number): void
  closeLightbox(): void
}

/** What happens in the lightbox. */
export interface Pictures extends Lightbox, Gallery, Zooming, Gestures {}

interface Gallery {
  lightboxImage: Ref<{ url: string; name: string } | null>
  /** The pictures between which one can turn. */
  lightboxGallery: Ref<LightboxGalleryItem[]>
  lightboxGalleryIndex: Ref<number>
  /** Turns on by so many pictures; after the last comes the first. */
  stepLightboxGallery(delta: number): void
}

interface Zooming {
  lightboxZoom: Ref<number>
  /** How far the picture was moved, in pixels of the screen. */
  lightboxPan: Reactive<Point>
  zoomInLightbox(): void
  zoomOutLightbox(): void
  resetLightboxZoom(): void
  /** Enlarges around a point of the screen, or shows the whole picture again. */
  toggleLightboxZoom(x?: number, y?: number): void
}

interface Gestures {
  /** The picture follows a mouse or a finger. */
  isLightboxDragging: Ref<boolean>
  onLightboxWheel(event: WheelEvent): void
  onLightboxMouseDown(event: MouseEvent): void
  onLightboxMouseMove(event: MouseEvent): void
  onLightboxMouseUp(): void
  onLightboxTouchStart(event: TouchEvent): void
  onLightboxTouchMove(event: TouchEvent): void
  onLightboxTouchEnd(event: TouchEvent): void
  onLightboxDblClick(event: MouseEvent): void
  onLightboxBackdropClick(): void
  onLightboxKeydown(event: KeyboardEvent): void
}
