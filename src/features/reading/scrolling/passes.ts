import { nextTick } from 'vue'

/** Repeats a move while the layout settles, until it is cancelled or the next one begins. */
export function createPasses() {
  let round = 0
  let frame = 0
  let timers: ReturnType<typeof setTimeout>[] = []

  function cancel() {
    round++
    cancelAnimationFrame(frame)
    timers.forEach(clearTimeout)
    timers = []
  }

  /** Runs after the next render, in the frame that follows, and after each delay; at the very end something else may. */
  function begin(pass: () => void, delays: number[], last?: { after: number; run: () => void }) {
    cancel()
    const own = round
    void nextTick(() => {
      if (own !== round) return
      frame = requestAnimationFrame(pass)
      timers = delays.map((delay) => setTimeout(pass, delay))
      if (last) timers.push(setTimeout(last.run, last.after))
      pass()
    })
  }

  return { begin, cancel }
}
