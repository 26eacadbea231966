/** Copies a text; resolves to whether it really is on the clipboard. Never throws. */
export async function copyTextWithFallback(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return copyThroughSelection(text)
  }
}

/** The way for web views that have no clipboard rights: select a hidden field and copy the selection. */
function copyThroughSelection(text: string): boolean {
  const focused = document.activeElement as HTMLElement | null
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true
  field.style.cssText = 'position:fixed;top:0;left:0;opacity:0'
  try {
    document.body.append(field)
    field.select()
    return document.execCommand('copy')
  } catch {
    return false
  } finally {
    field.remove()
    focused?.focus?.({ preventScroll: true })
  }
}

/** What a piece of HTML holds. It is only read: nothing in it is fetched or run. */
export const bodyOf = (html: string) => new DOMParser().parseFromString(html, 'text/html').body

/** What was copied, as words of the given type; empty where it has none. */
export const wordsOf = async (item: ClipboardItem, type: string) =>
  item.types.includes(type) ? (await item.getType(type)).text() : ''

/** Workbooks and word processors lay a picture of what was copied beside its words. */
export const bringsWords = (text: string, html: string) => text.trim() !== '' && bodyOf(html).textContent.trim() !== ''

/** Whether files are meant: beside words, there is only a picture of them. */
export const carriesFiles = (data: DataTransfer | null) =>
  [...(data?.items ?? [])].some(({ kind }) => kind === 'file') &&
  !bringsWords(data!.getData('text/plain'), data!.getData('text/html'))
