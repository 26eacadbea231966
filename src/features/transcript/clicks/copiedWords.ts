/** What stands around the words. `prose.css` keeps it out of a selection's plain text. */
const signs = 'button, time, header, footer, .select-none, .tovin-pre-toolbar'
/** Without these around it, a part of a link, a list or a table is none. */
const isFrame = /^(?:A|[OU]L|TABLE|THEAD|TBODY|TR)$/
/** Line breaks count there. */
const asWritten = '.whitespace-pre-wrap'

/** Takes selected words along as what they are. The browser would add how they look: pale, on a dark ground. */
export function takeWords(event: ClipboardEvent) {
  const selection = getSelection()
  const target = event.target instanceof Element ? event.target : null
  const isWritten = target?.closest('[contenteditable]')
  const isRead = event.type === 'copy' && target?.closest('.message, .prose-dark')
  if (!(isWritten || isRead) || !selection || selection.isCollapsed) return
  event.preventDefault()
  event.clipboardData!.setData('text/plain', selection.toString().replaceAll('\u00a0', ' '))
  if (event.type === 'cut') document.execCommand('delete')
  if (isWritten) return

  const range = selection.getRangeAt(0)
  const common = range.commonAncestorContainer
  let place = common instanceof Element ? common : common.parentElement!
  if (place.closest(`pre, ${asWritten}`)) return
  const words = document.createElement('div')
  words.append(range.cloneContents())
  for (; isFrame.test(place.tagName); place = place.parentElement!) {
    const frame = place.cloneNode() as Element
    frame.append(...words.childNodes)
    words.append(frame)
  }
  for (const sign of words.querySelectorAll(signs)) sign.remove()
  for (const link of words.querySelectorAll('a')) link.setAttribute('href', link.href)
  for (const text of words.querySelectorAll<HTMLElement>(asWritten)) text.style.whiteSpace = 'pre-wrap'
  event.clipboardData!.setData('text/html', words.innerHTML)
}
