const SCRIPT_PATIENCE_MS = 5000

/** The three values that a script gets to see. */
interface Given {
  url: string
  html: string
  text: string
}

/**
 * The frame has an origin of its own and so reaches nothing of ours. The script itself runs in a worker of that frame:
 * the shell's bridge, which every frame is given, does not stand there, and an endless loop does not stop the page.
 */
const workerProgram = `
onmessage = async ({ data: [script, url, html, text] }) => {
  try {
    postMessage({ result: await new Function('url', 'html', 'text', script)(url, html, text) })
  } catch (error) {
    postMessage({ result: { script_error: String(error?.message ?? error) } })
  }
}`
const frameProgram = `
onmessage = ({ data }) => {
  const worker = new Worker(URL.createObjectURL(new Blob([${JSON.stringify(workerProgram)}])))
  worker.onmessage = ({ data }) => parent.postMessage(data, '*')
  worker.postMessage(data)
}`

/** Runs a script that came from the server over a fetched page, and answers what it returned. */
export function runIsolated(script: string, { url, html, text }: Given): Promise<unknown> {
  const frame = document.createElement('iframe')
  frame.setAttribute('sandbox', 'allow-scripts')
  frame.hidden = true
  frame.srcdoc = `<script>${frameProgram}</script>`
  // Its origin has no name that a message could be addressed to.
  frame.onload = () => frame.contentWindow?.postMessage([script, url, html, text], '*')
  return new Promise((resolve) => {
    const end = (result: unknown) => {
      clearTimeout(timer)
      removeEventListener('message', hear)
      frame.remove()
      resolve(result)
    }
    const timer = setTimeout(() => end({ script_error: 'The script took too long' }), SCRIPT_PATIENCE_MS)
    const hear = ({ source, data }: MessageEvent) => {
      if (source === frame.contentWindow) end(data?.result ?? null)
    }
    addEventListener('message', hear)
    document.body.append(frame)
  })
}
