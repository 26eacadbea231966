import { createCanvas } from '@napi-rs/canvas'
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { getDocument, type PDFDocumentProxy, type PDFPageProxy } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { textOfPage } from './pdfText.ts'
import { tooLarge } from './tooLarge.ts'

const own = dirname(createRequire(import.meta.url).resolve('pdfjs-dist/package.json'))
const widthOfPage = 1200
const highestPage = 12_000
const largestPicture = 100_000_000
const mostLetters = 1_500_000

/**
 * Times and Courier come with the letters of the west alone, and "Şükrü" would lose his first one. Where a page has
 * others, one font that has them all draws it, if less evenly.
 */
class OneFont {
  async fetch({ kind, filename }: { kind: string; filename: string }) {
    const [, style] = /^Foxit(?:Serif|Fixed)(\w*)\.pfb$/.exec(filename) ?? []
    const name = style === undefined ? filename : `LiberationSans-${style || 'Regular'}.ttf`
    return new Uint8Array(await readFile(join(own, kind === 'wasmUrl' ? 'wasm' : 'standard_fonts', name)))
  }
}
const otherLetter = /[^\0-ÿ\P{L}]/u

async function open<Result>(
  bytes: Uint8Array,
  work: (pdf: PDFDocumentProxy) => Promise<Result>,
  fonts?: object,
): Promise<Result> {
  const loading = getDocument({
    data: new Uint8Array(bytes),
    standardFontDataUrl: join(own, 'standard_fonts/'),
    // Without it, a scan in JPEG 2000 is a white page.
    wasmUrl: join(own, 'wasm/'),
    BinaryDataFactory: fonts,
    verbosity: 0,
    maxImageSize: largestPicture,
  })
  try {
    return await work(await loading.promise)
  } finally {
    await loading.destroy()
  }
}

/** How many pages there are, and the text of the first ones: a long book's pages are looked at, not read in one go. */
export const readPdf = (bytes: Uint8Array) =>
  open(bytes, async (pdf) => {
    const texts: string[] = []
    for (let letters = 0; texts.length < pdf.numPages && letters < mostLetters; letters += texts.at(-1)!.length) {
      const page = await pdf.getPage(texts.length + 1)
      texts.push(await textOfPage(page))
      page.cleanup()
    }
    return { count: pdf.numPages, texts }
  })

async function draw(page: PDFPageProxy) {
  const viewport = page.getViewport({ scale: widthOfPage / page.getViewport({ scale: 1 }).width })
  if (viewport.height > highestPage) throw tooLarge()
  const canvas = createCanvas(Math.round(viewport.width), Math.round(viewport.height))
  await page.render({ canvas: canvas as unknown as HTMLCanvasElement, viewport }).promise
  return canvas.encode('webp', 85)
}

/** A page as a picture; null where there is no such page. */
export const drawPdfPage = (bytes: Uint8Array, number: number) =>
  open(bytes, async (pdf) => {
    if (number < 1 || number > pdf.numPages) return null
    const page = await pdf.getPage(number)
    if (!otherLetter.test(await textOfPage(page))) return draw(page)
    return open(bytes, async (again) => draw(await again.getPage(number)), OneFont)
  })
