import { shallowReactive } from 'vue'

type Send = (isLeaving: boolean) => Promise<boolean>

/**
 * What was decided and has not been answered yet. Decisions about the same thing go one after another: sent together, the
 * older one might arrive last.
 */
export function createChanges() {
  const newest = shallowReactive(new Map<string, Promise<boolean>>())

  /**
   * `send` answers whether the change was taken. It may have to wait for something first; `isLeaving` says that the page
   * is left before that has come.
   */
  function inTurn(about: string, send: Send, first?: Promise<unknown>): Promise<boolean> {
    const before = newest.get(about)
    const change = before || first ? sendAfter(Promise.all([before, first]), send) : send(false)
    newest.set(about, change)
    void change.then(() => newest.get(about) === change && newest.delete(about))
    return change
  }

  /** Waits until nothing is queued or on its way. False when the last word about something was not taken. */
  async function areTaken() {
    let isEach = true
    while (newest.size) isEach = (await Promise.all(newest.values())).every(Boolean) && isEach
    return isEach
  }

  return { inTurn, areTaken, isOpen: (about: string) => newest.has(about), areOpen: () => newest.size > 0 }
}

/** Whoever leaves the page can't wait for an answer: what is not sent then is lost. */
function sendAfter(before: Promise<unknown>, send: Send) {
  return new Promise<boolean>((answer) => {
    let isSent = false
    function go(isLeaving: boolean) {
      removeEventListener('pagehide', leave)
      if (!isSent) answer(send(isLeaving))
      isSent = true
    }
    const leave = () => go(true)
    addEventListener('pagehide', leave)
    void before.then(() => go(false))
  })
}
