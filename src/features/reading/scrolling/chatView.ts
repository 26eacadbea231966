import { ref, shallowRef } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import { END, STILL_PX } from './thresholds'

export type ChatView = ReturnType<typeof createChatView>

/** Where a card lies, measured from the view's upper edge. */
export interface CardPlace {
  element: HTMLElement
  top: number
  bottom: number
  height: number
}

const isParagraph = /^(?:P|H\d|LI|PRE|TABLE)$/

/** The element in which the cards scroll. Whatever is measured or moved there is measured and moved here. */
export function createChatView(spareRoom = () => 0) {
  const chatContainer = shallowRef<HTMLElement | null>(null)
  const chatUserScrolledUp = ref(false)
  const showScrollBottomBtn = ref(false)
  /** How many prompts have left since, at the end that is out of sight. */
  const sentBelow = ref(0)
  let putAt = 0
  let seenAt = 0
  let waiting: (() => void) | null = null
  let read: { block: Element; share: number } | null = null

  const measures = () => chatContainer.value ?? { scrollTop: 0, scrollHeight: 0, clientHeight: 0 }

  /** What has not been written yet hides nothing. */
  function distanceToBottom() {
    const { scrollHeight, scrollTop, clientHeight } = measures()
    const distance = scrollHeight - scrollTop - clientHeight
    return distance > 0 ? Math.max(0, distance - spareRoom()) : distance
  }

  const isChatNearBottom = (threshold = END.atRest) => distanceToBottom() <= threshold

  /** How far the chat can be scrolled. */
  function range() {
    const { scrollHeight, clientHeight } = measures()
    return Math.max(0, scrollHeight - clientHeight)
  }

  function cardOf(id: string | null | undefined): CardPlace | null {
    const chat = chatContainer.value
    const element = chat && id ? document.getElementById(`msg-${id}`) : null
    if (!chat || !element) return null
    const edge = chat.getBoundingClientRect().top
    const { top, bottom, height } = element.getBoundingClientRect()
    return { element, top: top - edge, bottom: bottom - edge, height }
  }

  /** The first of the cards, given as they are drawn, that reaches below a line under the upper edge. */
  function firstBelow(line: number, cards: readonly ChatMessage[]): (CardPlace & { message: ChatMessage }) | null {
    let [from, to] = [0, cards.length]
    while (from < to) {
      const middle = (from + to) >> 1
      // What is still to be drawn comes at the end.
      if ((cardOf(cards[middle]!.id)?.bottom ?? Infinity) > line) to = middle
      else from = middle + 1
    }
    const message = cards[from]
    const card = cardOf(message?.id)
    return message && card ? { ...card, message } : null
  }

  /** The paragraph at the upper edge: however its lines break, its reader is as far into it. */
  function noteLine(card: Element | undefined) {
    const edge = chatContainer.value?.getBoundingClientRect().top ?? 0
    const partAtEdge = ({ tagName, children }: Element) =>
      isParagraph.test(tagName) ? undefined : [...children].find((part) => part.getBoundingClientRect().bottom > edge)
    let block = card
    for (let part = card; part; part = partAtEdge(part)) block = part
    const { top = 0, height = 0 } = block?.getBoundingClientRect() ?? {}
    read = block && height ? { block, share: (edge - top) / height } : null
  }

  /** How far into its card that line is now, unless it was drawn anew. */
  function lineIn({ element, top }: CardPlace): number | undefined {
    if (!read || !element.contains(read.block)) return
    const edge = chatContainer.value!.getBoundingClientRect().top
    const block = read.block.getBoundingClientRect()
    return block.top - edge - top + block.height * read.share
  }

  function moveTo(top: number) {
    const view = chatContainer.value
    if (!view) return
    if (Math.abs(view.scrollTop - top) > STILL_PX) view.scrollTop = top
    putAt = view.scrollTop
  }

  return {
    chatContainer,
    chatUserScrolledUp,
    showScrollBottomBtn,
    sentBelow,
    measures,
    distanceToBottom,
    isChatNearBottom,
    range,
    cardOf,
    firstBelow,
    noteLine,
    lineIn,
    moveTo,
    moveToEnd: () => moveTo(range()),
    /** Nobody has moved the chat since `moveTo` did. */
    isWhereItWasPut: () => Math.abs(measures().scrollTop - putAt) <= STILL_PX,
    /** How far down the chat has been scrolled since this was last asked. */
    distanceSinceLast() {
      const distance = measures().scrollTop - seenAt
      seenAt += distance
      return distance
    },
    /** Whether the reader has left the end, and so needs a way back to it, if there is anything below. */
    setAway(isAway: boolean) {
      if (!isAway) sentBelow.value = 0
      chatUserScrolledUp.value = isAway
      showScrollBottomBtn.value = isAway && !isChatNearBottom()
    },
    /** A conversation may be open before its screen is drawn: the last move asked for is then made when it is. */
    whenDrawn(move: () => void) {
      if (chatContainer.value) move()
      else waiting = move
    },
    makeWaitingMove() {
      const move = waiting
      waiting = null
      move?.()
    },
  }
}
