/** The frames of the page, from the outside in. They clip, they never scroll; focusing a field scrolls them all the same. */
const FRAMES = ['app', 'main-screens-viewport', 'main-screens-track', 'main-workspace', 'main-chat-area'] as const
const COMPOSER_FRAMES = ['screen-chat', 'chat-input-wrapper'] as const
const MESSAGE_LIST = 'chat-messages-container'

const byId = (id: string) => document.getElementById(id)
const pageRoots = () => [document.documentElement, document.body]

function resetTop(element: Element | null) {
  if (element && element.scrollTop !== 0) element.scrollTop = 0
}

function resetLeft(element: Element | null) {
  if (element && element.scrollLeft !== 0) element.scrollLeft = 0
}

function resetWindow() {
  if (window.scrollX !== 0 || window.scrollY !== 0) window.scrollTo(0, 0)
}

export function pinFrames() {
  resetWindow()
  ;[...pageRoots(), ...FRAMES.map(byId)].forEach(resetTop)
}

export function resetAllScrolls() {
  pinFrames()
  COMPOSER_FRAMES.map(byId).forEach(resetTop)
}

/** Answers every scroll event of the document. The message list keeps its height, and other elements scroll freely. */
export function guardScroll({ target }: Event) {
  if (!(target instanceof Element) || pageRoots().includes(target as HTMLElement)) {
    resetWindow()
    pageRoots().forEach(resetTop)
    pageRoots().forEach(resetLeft)
  } else if (target.id === MESSAGE_LIST) {
    resetLeft(target)
  } else if (isFrame(target)) {
    resetTop(target)
    resetLeft(target)
  }
}

const isFrame = (element: Element) =>
  [...FRAMES, 'chat-input-wrapper'].includes(element.id) || (element.matches('main, form') && !isMadeToScroll(element))

const isMadeToScroll = (element: Element) => /auto|scroll/.test(getComputedStyle(element).overflow)
