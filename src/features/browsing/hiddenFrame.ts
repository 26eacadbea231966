const USUAL_PATIENCE_MS = 15_000
const LONGEST_PATIENCE_MS = 20_000

/** Lets a page build itself out of sight and reads what came of it; the browser allows that for our own pages only. */
export function loadInHiddenFrame(url: string, timeout?: number): Promise<string> {
  const frame = document.createElement('iframe')
  frame.setAttribute('sandbox', 'allow-scripts allow-same-origin')
  frame.setAttribute('aria-hidden', 'true')
  frame.tabIndex = -1
  frame.style.cssText =
    'position:fixed;left:-9999px;top:-9999px;width:1280px;height:800px;opacity:0;pointer-events:none;border:0'
  return new Promise<string>((resolve) => {
    const timer = setTimeout(() => resolve(''), Math.min(timeout || USUAL_PATIENCE_MS, LONGEST_PATIENCE_MS))
    frame.onload = () => {
      clearTimeout(timer)
      resolve(markupOf(frame))
    }
    frame.onerror = () => resolve('')
    frame.src = url
    document.body.append(frame)
  }).finally(() => frame.remove())
}

function markupOf(frame: HTMLIFrameElement): string {
  try {
    return frame.contentDocument?.documentElement.outerHTML ?? ''
  } catch {
    return ''
  }
}
