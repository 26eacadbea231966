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
  if (!field) return ''
  const lines = ['']
  let isLineOver = false
  const beginLine = () => {
    lines.push('')
    isLineOver = false
  }
  function read(node: Node) {
    if (node.nodeType === Node.TEXT_NODE) return write(node.nodeValue ?? '')
    if (!(node instanceof HTMLElement)) return
    const isBlock = /^(?:DIV|P|LI|UL|OL|BLOCKQUOTE|PRE|H[1-6])$/.test(node.tagName)
    if (node.tagName === 'BR') {
      if (isLineOver) beginLine()
      isLineOver = true
    } else {
      if (isBlock && (isLineOver || hasTextBefore(node))) beginLine()
      node.childNodes.forEach(read)
      if (isBlock) isLineOver = true
    }
  }
  function write(text: string) {
    if (!text) return
    if (isLineOver) beginLine()
    const [first, ...more] = text.split('\n')
    lines.push((lines.pop() ?? '') + first, ...more)
  }
  const hasTextBefore = (block: HTMLElement) => block.previousSibling !== null && !isLineOver
  field.childNodes.forEach(read)
  return lines.join('\n')
}
