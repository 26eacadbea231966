import type { Size } from '@/ui/panZoom/view'

const GROUND = '#050814'
const PICTURE_SCALE = 1.5
/** Browsers draw no longer side. */
const LONGEST_SIDE = 16_384
const SVG = 'http://www.w3.org/2000/svg'

/**
 * The drawing as a file of its own, whatever its zoom on the page. All that it looks like stands in its attributes: the
 * page's style sheets don't come along.
 */
export function serializeMindMapSvgString(drawing: SVGSVGElement | null, { width, height }: Size): string | null {
  if (!drawing) return null
  const copy = drawing.cloneNode(true) as SVGSVGElement
  copy.removeAttribute('class')
  copy.setAttribute('width', String(width))
  copy.setAttribute('height', String(height))
  copy.setAttribute('viewBox', `0 0 ${width} ${height}`)
  copy.setAttribute('style', `width: ${width}px; height: ${height}px`)
  const ground = document.createElementNS(SVG, 'rect')
  const area = { x: 0, y: 0, width, height, fill: GROUND }
  for (const [name, value] of Object.entries(area)) ground.setAttribute(name, String(value))
  copy.prepend(ground)
  return new XMLSerializer().serializeToString(copy)
}

export const svgFile = (text: string) => new Blob([text], { type: 'image/svg+xml;charset=utf-8' })

/** Fails where the browser cannot draw it. */
export async function drawPng(text: string, { width, height }: Size): Promise<Blob> {
  const scale = Math.min(PICTURE_SCALE, LONGEST_SIDE / Math.max(width, height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  const pen = canvas.getContext('2d')!
  const address = URL.createObjectURL(svgFile(text))
  try {
    const picture = await loaded(address)
    pen.fillStyle = GROUND
    pen.fillRect(0, 0, canvas.width, canvas.height)
    pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  } finally {
    URL.revokeObjectURL(address)
  }
  const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png', 0.95))
  if (!png) throw new Error('PNG oluşturulamadı')
  return png
}

const loaded = (address: string) =>
  new Promise<HTMLImageElement>((resolve, reject) => {
    const picture = new Image()
    picture.onload = () => resolve(picture)
    picture.onerror = () => reject(new Error('SVG görseli yüklenemedi'))
    picture.src = address
  })
