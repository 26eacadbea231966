/** What the register of layers tells and takes. */
interface Layers {
  /** One for each open layer, in the order in which they were opened. */
  openMarks(): string[]
  /** The owner has gone back in the history. */
  goneBack(): void
}

/**
 * Keeps one history entry for each open layer, as long as it is open. A step back that we take
 * ourselves arrives later as an event like any other; it must not close the next layer.
 */
export function createHistoryMarks({ openMarks, goneBack }: Layers) {
  /** Our entries up to where the page stands now. */
  let entries: string[] = []
  /** How many steps the page stands behind its first entry. A reload keeps the entries, and their numbers in them. */
  let step: number = globalThis.history?.state?.step ?? 0
  let isStepping = false
  /** Another page is on its way: a step back would call it off. */
  let isLeaving = false

  function opened(mark: string) {
    // That was a download, or the other page did not come.
    isLeaving = false
    // While a step back is under way, a new entry would be the one that it removes.
    if (!isStepping && location.hash !== `#${mark}`) push(mark)
  }

  function push(mark: string) {
    try {
      history.pushState({ tovinModal: mark, step: step + 1 }, '', `${location.pathname}${location.search}#${mark}`)
      step++
      entries.push(mark)
    } catch {
      // The layer opens all the same; the back key closes it.
    }
  }

  /** Leaves the entries of layers that are closed by now. One closed under another waits until that one closes. */
  function leaveClosed() {
    const last = entries.at(-1)
    if (isStepping || isLeaving || last === undefined || openMarks().includes(last)) return
    if (location.hash !== `#${last}`) return void entries.pop()
    isStepping = true
    // The history would first take back what was followed in a framed page, and tell nothing of it.
    const { navigation = history } = window as { navigation?: Pick<History, 'back'> }
    navigation.back()
  }

  function onPopState({ state }: PopStateEvent) {
    const mark: string | undefined = state?.tovinModal
    const wasOwnStep = isStepping
    isStepping = false
    const isForward = mark !== undefined && (state.step ?? 0) > step
    step = state?.step ?? 0
    entries = isForward ? [...entries, mark] : entries.slice(0, entries.lastIndexOf(mark ?? '') + 1)
    if (!wasOwnStep && !isForward) goneBack()
    openMarks()
      .filter((open) => !entries.includes(open))
      .forEach(opened)
    leaveClosed()
  }

  return { opened, leaveClosed, onPopState, onBeforeUnload: () => void (isLeaving = true) }
}
