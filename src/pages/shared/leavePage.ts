/** A step back has begun by then, if there is one. */
const STEP_TAKES_MS = 280

/**
 * Back to where one came from, or on to the workspace where nothing lies behind. The history's length alone does not
 * tell: what was opened on this page counts, too.
 */
export function leavePage() {
  const goOn = setTimeout(() => location.assign('/'), history.length > 1 ? STEP_TAKES_MS : 0)
  // On a slow line the page still stands while the one before it is fetched; and a browser that keeps this page would
  // take up the waiting when somebody returns to it.
  for (const leaving of ['beforeunload', 'pagehide'])
    addEventListener(leaving, () => clearTimeout(goOn), { once: true })
  history.back()
}
