const ASK_AGAIN_MS = 1500

/** Nobody can use a page without its style sheet, which may fail alone: it is asked for until it is there. */
export function insistOnStyles() {
  const askAgain = ({ target }: Event) => {
    if (!(target instanceof HTMLLinkElement) || target.rel !== 'stylesheet') return
    cover(target, true)
    setTimeout(replace, ASK_AGAIN_MS, target)
  }
  // What fails to load tells nobody above it.
  window.addEventListener('error', askAgain, true)
}

function replace(failed: HTMLLinkElement) {
  const sheet = failed.cloneNode() as HTMLLinkElement
  sheet.onload = () => cover(sheet, false)
  failed.parentNode?.replaceChild(sheet, failed)
}

/** The start screen brings its own style. What comes later on, with a part of the page, stands in the head. */
function cover(sheet: HTMLLinkElement, isMissing: boolean) {
  const startScreen = document.getElementById('start-screen')
  if (startScreen && !document.head.contains(sheet)) startScreen.style.display = isMissing ? 'grid' : ''
}
