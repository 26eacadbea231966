import { createCanvas } from '@napi-rs/canvas'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'

const own = dirname(createRequire(import.meta.url).resolve('pdfjs-dist/package.json'))
const widthOfPage = 1200

async function open<Result>(bytes: Uint8Array, work: (pdf: Pdf) => Promise<Result>): Promise<Result> {
  const loading = getDocument({
    data: new Uint8Array(bytes),
    standardFontDataUrl: join(own, 'standard_fonts/'),
    verbosity: 0,
  })
  try {
    return await work(await loading.promise)
  } finally {
    await loading.destroy()
  }
}

type Pdf = Awaited<ReturnType<typeof getDocument>['promise']>

/** The text of every page. */
export const readPdf = (bytes: Uint8Array) =>
  open(bytes, (pdf) =>
    Promise.all(
      Array.from({ length: pdf.numPages }, async (_, index) => {
        const { items } = await (await pdf.getPage(index + 1)).getTextContent()
        return items.map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : '')).join('')
      }),
    ),
  )

/** A page as a picture; null where there is no such page. */
export const drawPdfPage = (bytes: Uint8Array, number: number) =>
  open(bytes, async (pdf) => {
    if (number < 1 || number > pdf.numPages) return null
    const page = await pdf.getPage(number)
    const viewport = page.getViewport({ scale: widthOfPage / page.getViewport({ scale: 1 }).width })
    const canvas = createCanvas(Math.round(viewport.width), Math.round(viewport.height))
    await page.render({ canvas: canvas as unknown as HTMLCanvasElement, viewport }).promise
    return canvas.encode('webp', 85)
  })
