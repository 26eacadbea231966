import type { Size } from '@/ui/panZoom/view'

const GROUND = '#050814'
const PICTURE_SCALE = 1.5
/** Browsers draw no longer side. */
const LONGEST_SIDE = 16_384
const SVG = 'http://www.w3.org/2000/svg'

/**
 * The layers of the drawing as one file, whatever its zoom on the page. All that they look like stands in their
 * attributes: the page's style sheets don't come along.
 */
export function serializeMindMapSvgString(drawing: HTMLElement | null, { width, height }: Size): string | null {
  const layers = [...(drawing?.querySelectorAll(':scope > svg') ?? [])].map((layer) => layer.cloneNode(true) as Element)
  const picture = layers[0]
  if (!picture) return null
  const ground = document.createElementNS(SVG, 'rect')
  for (const [name, value] of Object.entries({ x: 0, y: 0, width, height, fill: GROUND }))
    ground.setAttribute(name, String(value))
  picture.prepend(ground)
  for (const layer of layers.slice(1)) picture.append(...layer.childNodes)
  picture.removeAttribute('class')
  picture.setAttribute('style', `width: ${width}px; height: ${height}px`)
  return new XMLSerializer().serializeToString(picture).replace(notInXml, '')
}

/** One such character in a name, and no browser opens the file any more. */
const notInXml = /[^\t\n\r\u0020-\uD7FF\uE000-\uFFFD\u{10000}-\u{10FFFF}]/gu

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
