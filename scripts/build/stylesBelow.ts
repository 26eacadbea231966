import type { Plugin } from 'vite'

/**
 * Moves a page's style sheets down to a comment in its body: what stands above it is painted without them, and no script
 * of the page runs before they are there.
 */
export function stylesBelow(comment: string): Plugin {
  const place = `<!-- ${comment} -->`
  return {
    name: 'tovin:styles-below',
    transformIndexHtml: {
      order: 'post',
      handler(html) {
        if (!html.includes(place)) return
        const sheets = html.match(/<link rel="stylesheet"[^>]*>/g) ?? []
        return sheets.reduce((page, sheet) => page.replace(sheet, ''), html).replace(place, sheets.join(''))
      },
    },
  }
}
