const invisible = /[\u200B\u200C\uFEFF]/g
/** Between the parts of one emoji the joiner belongs to the picture; anywhere else nobody sees it. */
const strayJoiner =
  /(?<![\p{Emoji_Modifier}\p{Extended_Pictographic}\uFE0F])\u200D|\u200D(?!\p{Extended_Pictographic})/gu

/** What somebody has typed, without what only the editing of it has left behind. */
export const typedText = (text: string | null | undefined): string =>
  (text ?? '')
    .replace(invisible, '')
    .replace(strayJoiner, '')
    .replaceAll('&nbsp;', ' ')
    .replace(/\r?\n$/, '')

export const cleanPromptText = (text: string | null | undefined): string => typedText(text).trim()

/** The words in an editable element, line by line as they are seen. Browsers put new lines into blocks of their own. */
export function textOf(field: HTMLElement | null): string {
  let text = ''
  /** What comes next, if anything, stands on a new line. */
  let isLineOver = false

  function beginLine() {
    text += '\n'
    isLineOver = false
  }

  function read(node: Node) {
    if (node.nodeType === Node.TEXT_NODE && node.nodeValue) {
      if (isLineOver) beginLine()
      text += node.nodeValue
    } else if (node.nodeName === 'BR') {
      if (isLineOver) beginLine()
      isLineOver = true
    } else if (node.nodeType === Node.ELEMENT_NODE) {
      const isBlock = /^(?:DIV|P|LI|UL|OL|BLOCKQUOTE|PRE|H[1-6])$/.test(node.nodeName)
      if (isBlock && (isLineOver || node.previousSibling)) beginLine()
      node.childNodes.forEach(read)
      if (isBlock) isLineOver = true
    }
  }

  field?.childNodes.forEach(read)
  return text
}
