import type { Block } from './recipients'

/**
 * What the page shows around a block that is to be sent. Who is meant stands before it: what is written in a message
 * speaks to its reader, and a name or a number there is not where it goes.
 */
export function blockAround(button: HTMLElement): Block {
  const { sendChannel: channel = '', sendRecipient: recipient = '' } = button.dataset
  const block = button.closest('.tovin-pre-wrapper')
  if (!block) return { channel, recipient, near: '', message: '' }
  const near = piecesBefore(block).slice(-2).map(wordsIn).join('\n')
  const answer = document.createRange()
  answer.setStart(block.closest('.prose-dark') ?? block.parentElement!, 0)
  answer.setEndBefore(block)
  return { channel, recipient, near, message: wordsIn(answer.cloneContents()) }
}

/** The end of an answer that goes on. */
export const isBeingWritten = (button: HTMLElement) => Boolean(button.closest('.prose-streaming > :last-child'))

/** While an answer grows, and after it, its blocks stand in parts. */
function piecesBefore(block: Element): Node[] {
  const home = block.parentElement!
  const pieces = [...(isPart(home) ? home.parentElement! : home).childNodes].flatMap((node) =>
    isPart(node) ? [...node.childNodes] : [node],
  )
  return pieces
    .slice(0, pieces.indexOf(block as ChildNode))
    .filter((node) => node instanceof Element || node.textContent?.trim())
}

const isPart = (node: Node) => node instanceof Element && node.classList.contains('prose-part')

/** Without other messages, and without what the page itself writes on a block: it names who got the last one. */
function wordsIn(node: Node): string {
  const copy = document.createElement('div')
  copy.append(node.cloneNode(true))
  for (const button of copy.querySelectorAll('[data-pre-action=send-hold]'))
    button.closest('.tovin-pre-wrapper')?.replaceChildren()
  for (const toolbar of copy.querySelectorAll('.tovin-pre-toolbar')) toolbar.remove()
  return copy.textContent ?? ''
}
