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

/** The text of a page. Fields are no part of it: they come beside the words of their line, else below those above them. */
export async function textOfPage(page: PDFPageProxy): Promise<string> {
  const { items } = await page.getTextContent()
  let size = 0
  const pieces = items.flatMap((item) => {
    if (!('str' in item)) return []
    size = item.height || size
    const [, , , , x, y] = item.transform as number[]
    const isBetweenColumns = item.str === ' ' && item.width > size
    return { text: isBetweenColumns ? gap : item.str, end: item.hasEOL ? '\n' : '', x: x!, y: y! + size / 2 }
  })
  const words = pieces.filter(({ text }) => text.trim())
  const others: string[] = []
  for (const field of await page.getAnnotations()) {
    const content = contentOf(field)
    if (!content) continue
    const [left, bottom, , top] = field.rect
    const line = words.filter(({ y }) => bottom < y && y < top)
    const before = line.findLast(({ x }) => x < left)
    const above = words.findLast(({ y }) => y >= top)
    if (before) before.text += gap + content
    else if (line[0]) line[0].text = content + gap + line[0].text
    else if (above) above.text += `\n${content}`
    else others.push(content)
  }
  return [pieces.map(({ text, end }) => text + end).join(''), ...others].join('\n')
}
