import { reactive, ref, shallowRef } from 'vue'
import type { Attachment } from '@/wire/attachments'
import type { Workspace } from '@/workspace'
import type { LightboxGalleryItem, Pictures } from './contract'
import { openGallery } from './gallery'
import { createGestures } from './gestures'
import { clampPan, toggled, type View, wheeled, whole, zoomedIn, zoomedOut } from './zoom'

const screenSize = () => ({ width: window.innerWidth || 1000, height: window.innerHeight || 800 })

export function createPictures(workspace: Pick<Workspace, 'attachments' | 'lightbox'>): Pictures {
  const { showLightbox } = workspace.lightbox
  const lightboxImage = shallowRef<{ url: string; name: string } | null>(null)
  const lightboxGallery = shallowRef<LightboxGalleryItem[]>([])
  const lightboxGalleryIndex = ref(0)
  const lightboxZoom = ref(1)
  const lightboxPan = reactive({ x: 0, y: 0 })
  const gestures = createGestures({
    zoom: () => lightboxZoom.value,
    setZoom: (zoom) => (lightboxZoom.value = zoom),
    pan: () => lightboxPan,
    moveTo: (pan) => Object.assign(lightboxPan, clampPan(pan, lightboxZoom.value, screenSize())),
    toggleZoom: toggleLightboxZoom,
    close: closeLightbox,
  })

  function openLightbox(url: string, name = '', list?: Attachment[] | null, position = 0) {
    const { gallery, index, image } = openGallery(url, name, list, position, workspace.attachments.getAttachmentFullUrl)
    lightboxGallery.value = gallery
    lightboxGalleryIndex.value = index
    lightboxImage.value = image
    resetLightboxZoom()
    gestures.forget()
  }

  function closeLightbox() {
    showLightbox.value = false
    lightboxImage.value = null
    lightboxGallery.value = []
    lightboxGalleryIndex.value = 0
    resetLightboxZoom()
    gestures.forget()
  }

  function stepLightboxGallery(delta: number) {
    const { length } = lightboxGallery.value
    if (length < 2) return
    lightboxGalleryIndex.value = (lightboxGalleryIndex.value + delta + length) % length
    const { url, name } = lightboxGallery.value[lightboxGalleryIndex.value]!
    lightboxImage.value = { url, name }
    resetLightboxZoom()
  }

  const view = (): View => ({ zoom: lightboxZoom.value, pan: { ...lightboxPan } })

  function show({ zoom, pan }: View) {
    lightboxZoom.value = zoom
    Object.assign(lightboxPan, pan)
  }

  const zoomInLightbox = () => show(zoomedIn(view()))
  const zoomOutLightbox = () => show(zoomedOut(view()))
  const resetLightboxZoom = () => show(whole())

  function toggleLightboxZoom(x?: number, y?: number) {
    const point = x === undefined || y === undefined ? undefined : { x, y }
    show(toggled(view(), screenSize(), point))
  }

  function onLightboxWheel(event: WheelEvent) {
    event.preventDefault()
    show(wheeled(view(), event.deltaY, screenSize()))
  }

  /** Escape closes whatever lies on top, so it is not among them. */
  const keys: Record<string, () => void> = {
    '+': zoomInLightbox,
    '=': zoomInLightbox,
    '-': zoomOutLightbox,
    _: zoomOutLightbox,
    '0': resetLightboxZoom,
  }
  const turns: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 }

  function onLightboxKeydown(event: KeyboardEvent) {
    if (!showLightbox.value) return
    const turn = turns[event.key]
    if (turn && lightboxGallery.value.length > 1) {
      event.preventDefault()
      stepLightboxGallery(turn)
    }
    keys[event.key]?.()
  }

  return {
    showLightbox,
    lightboxImage,
    lightboxGallery,
    lightboxGalleryIndex,
    lightboxZoom,
    lightboxPan,
    openLightbox,
    closeLightbox,
    stepLightboxGallery,
    zoomInLightbox,
    zoomOutLightbox,
    resetLightboxZoom,
    toggleLightboxZoom,
    onLightboxWheel,
    onLightboxKeydown,
    ...gestures.offered,
  }
}
