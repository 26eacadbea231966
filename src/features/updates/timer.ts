/** A timer of which at most one runs: starting it anew replaces it. */
export function createTimer() {
  let running: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(running)
  const start = (afterMs: number, action: () => void) => {
    stop()
    running = setTimeout(action, afterMs)
  }
  return { start, stop }
}
