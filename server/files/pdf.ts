import { createCanvas } from '@napi-rs/canvas'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { tooLarge } from './tooLarge.ts'

const own = dirname(createRequire(import.meta.url).resolve('pdfjs-dist/package.json'))
const widthOfPage = 1200
const highestPage = 12_000
const largestPicture = 100_000_000
const mostLetters = 1_500_000

async function open<Result>(bytes: Uint8Array, work: (pdf: Pdf) => Promise<Result>): Promise<Result> {
  const loading = getDocument({
    data: new Uint8Array(bytes),
    standardFontDataUrl: join(own, 'standard_fonts/'),
    // Without it, a scan in JPEG 2000 is a white page.
    wasmUrl: join(own, 'wasm/'),
    verbosity: 0,
    maxImageSize: largestPicture,
  })
  try {
    return await work(await loading.promise)
  } finally {
    await loading.destroy()
  }
}

type Pdf = Awaited<ReturnType<typeof getDocument>['promise']>

/** How many pages there are, and the text of the first ones: a long book's pages are looked at, not read in one go. */
export const readPdf = (bytes: Uint8Array) =>
  open(bytes, async (pdf) => {
    const texts: string[] = []
    for (let letters = 0; texts.length < pdf.numPages && letters < mostLetters; letters += texts.at(-1)!.length) {
      const page = await pdf.getPage(texts.length + 1)
      const { items } = await page.getTextContent()
      texts.push(items.map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : '')).join(''))
      page.cleanup()
    }
    return { count: pdf.numPages, texts }
  })

/** A page as a picture; null where there is no such page. */
export const drawPdfPage = (bytes: Uint8Array, number: number) =>
  open(bytes, async (pdf) => {
    if (number < 1 || number > pdf.numPages) return null
    const page = await pdf.getPage(number)
    const viewport = page.getViewport({ scale: widthOfPage / page.getViewport({ scale: 1 }).width })
    if (viewport.height > highestPage) throw tooLarge()
    const canvas = createCanvas(Math.round(viewport.width), Math.round(viewport.height))
    await page.render({ canvas: canvas as unknown as HTMLCanvasElement, viewport }).promise
    return canvas.encode('webp', 85)
  })
