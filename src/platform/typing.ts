const escaped: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;' }

/**
 * Puts words into the focused editable element, at its caret or in place of what is selected, as if they had been typed:
 * one step takes them back. They go in as one piece, because a browser that inserts line by line stands still for half
 * a minute over a long log. Answers whether the browser did it.
 */
export function typeAtCaret(text: string): boolean {
  const lines = text.replaceAll('\r\n', '\n').replace(/[&<>]/g, (sign) => escaped[sign]!)
  return document.execCommand('insertHTML', false, lines)
}

export function putCaretAtEnd(field: HTMLElement) {
  const selection = window.getSelection()
  selection?.selectAllChildren(field)
  selection?.collapseToEnd()
}

/** What is typed or pasted now has a place of its own. */
export const isWriting = () =>
  Boolean(document.activeElement?.matches('input, select, textarea, [contenteditable]:not([contenteditable="false"])'))
