let last: Promise<void> = Promise.resolve()

const nextTask = () => new Promise<void>((goOn) => setTimeout(goOn))

/** Resolves in a task of its own, after those that asked before: in between, the page can answer a touch. */
export const turnToDraw = () => (last = last.then(nextTask))

/** Nobody waits any more for a turn to draw, nor what came in with those who had one. */
export async function allDrawn() {
  for (let seen; seen !== last; await nextTask()) await (seen = last)
}
