import type { PDFPageProxy } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { gap } from './markdown.ts'

/** Of the marks that each field has: it is hidden, or only printed. */
const unseen = 2 | 32

/** What somebody has filled into a field or written on the page, ticks included. */
function contentOf(field: Record<string, any>): string {
  const { checkBox, radioButton, fieldValue, options = [], textContent } = field
  if (field.annotationFlags & unseen || field.password || field.pushButton) return ''
  if (checkBox || radioButton) return fieldValue === (field.exportValue ?? field.buttonValue) ? '☒' : '☐'
  // What is shown may say more than the value, as "1.250,50 TL". In a row of small boxes, each letter stands apart.
  if (textContent && !field.comb) return textContent.join('\n')
  const shown = new Map(options.map((option: Record<string, string>) => [option.exportValue, option.displayValue]))
  return [fieldValue ?? []]
    .flat()
    .map((value) => shown.get(value) ?? value)
    .join('\n')
}

interface Words {
  text: string
  /** What lies between them and the last ones. */
  before: string
  x: number
  y: number
  middle: number
}

/** What is drawn on a page. Where it goes on elsewhere in the same line, another column begins. */
async function wordsOf(page: PDFPageProxy): Promise<Words[]> {
  const { items } = await page.getTextContent()
  const words: Words[] = []
  let before = '\n'
  let end = { x: 0, y: 0 }
  for (const item of items) {
    if (!('str' in item)) continue
    const { str: text, width, height } = item
    const [right, up, , , x, y] = item.transform as [number, number, number, number, number, number]
    const distanceTo = (place: { x: number; y: number }) => Math.hypot(x - place.x, y - place.y) / height
    const last = words.at(-1)
    // Some programs draw bold letters twice.
    const isAgain = last?.text === text && distanceTo(last) < 0.1
    if (!text.trim()) before ||= text
    else if (!isAgain) {
      // How wide a space is said to be has another scale on each page.
      const isBetweenNumbers = before === ' ' && /\d$/.test(last?.text ?? '') && /^\d/.test(text)
      const isColumn = before !== '\n' && (isBetweenNumbers || distanceTo(end) > 1)
      words.push({ text, before: isColumn ? gap : before, x, y, middle: y + height / 2 })
      before = ''
      const scale = width / Math.hypot(right, up)
      end = { x: x + right * scale, y: y + up * scale }
    }
    if (item.hasEOL) before = '\n'
  }
  return words
}

/** The text of a page. Fields are no part of it: each comes into its place in its line, or into one of its own. */
export async function textOfPage(page: PDFPageProxy): Promise<string> {
  const words = await wordsOf(page)
  for (const field of await page.getAnnotations()) {
    const text = contentOf(field)
    if (!text) continue
    const [left, bottom, , top] = field.rect
    const line = words.filter(({ middle }) => bottom < middle && middle < top)
    const last = line.findLast(({ x }) => x < left)
    const [next] = last ? [] : line
    const above = last ?? words.findLast(({ middle }) => middle >= top)
    if (next) next.before = gap
    const place = next ? words.indexOf(next) : words.indexOf(above!) + 1
    words.splice(place, 0, { text, before: last ? gap : '\n', x: left, y: bottom, middle: (bottom + top) / 2 })
  }
  return words.map(({ before, text }) => before + text).join('')
}
