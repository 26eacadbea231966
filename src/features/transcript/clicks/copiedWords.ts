/** A card of the chat, or a document. */
const texts = '.message, .prose-dark:not(.message *)'
/** What tells of a card, and is none of its words. */
const signs = 'button, time, [data-sign], .tovin-pre-toolbar'
/** Without these around it, a part of a link, a list or a table is none. */
const isFrame = /^(?:A|[OU]L|TABLE|THEAD|TBODY|TR)$/
/** Line breaks count there. */
const asWritten = '.whitespace-pre-wrap'

/** Takes selected words along as what they are. The browser would add how they look: pale, on a dark ground. */
export function takeWords(event: ClipboardEvent) {
  const selection = getSelection()
  const target = event.target instanceof Element ? event.target : null
  const isWritten = target?.closest('[contenteditable]')
  const isRead = event.type === 'copy' && target?.closest(texts)
  if (!(isWritten || isRead) || !selection || selection.isCollapsed) return
  const take = (type: string, text: string) => {
    event.preventDefault()
    event.clipboardData!.setData(type, text.replaceAll('\u00a0', ' '))
  }
  const range = selection.getRangeAt(0)
  const common = range.commonAncestorContainer
  const place = common instanceof Element ? common : common.parentElement!
  if (isWritten || place.closest(`pre, ${asWritten}`)) {
    take('text/plain', selection.toString())
    if (event.type === 'cut') document.execCommand('delete')
    return
  }

  const words = wordsOf(range, place)
  // Of signs alone, the browser takes what is seen.
  if (isBlank(words)) return
  // Only what is drawn has its lines. It is gone again before anybody sees it.
  words.style.position = 'fixed'
  document.body.append(words)
  take('text/plain', words.innerText)
  words.remove()
  take('text/html', words.innerHTML)
}

function wordsOf(range: Range, place: Element): HTMLElement {
  const words = document.createElement('div')
  words.append(range.cloneContents())
  // Whoever drags on below the words, as far as the field there, means them alone.
  if (!place.closest(texts)) words.replaceChildren(...words.querySelectorAll(texts))
  for (let around = place; isFrame.test(around.tagName); around = around.parentElement!) {
    const frame = around.cloneNode() as Element
    frame.append(...words.childNodes)
    words.append(frame)
  }
  for (const sign of words.querySelectorAll(signs)) sign.remove()
  // A triple click ends at the head of the next line.
  for (const item of words.querySelectorAll('li')) if (isBlank(item)) item.remove()
  // The newest card holds room for what it will say, and the browser passes over its finished parts that are out of sight.
  for (const box of words.querySelectorAll('.message, .prose-part')) {
    box.removeAttribute('style')
    box.removeAttribute('class')
  }
  for (const link of words.querySelectorAll('a')) link.setAttribute('href', link.href)
  for (const picture of words.querySelectorAll('img')) picture.setAttribute('src', picture.src)
  for (const text of words.querySelectorAll<HTMLElement>(asWritten)) text.style.whiteSpace = 'pre-wrap'
  return words
}

const isBlank = (element: Element) => !element.textContent.trim() && !element.querySelector('img')
