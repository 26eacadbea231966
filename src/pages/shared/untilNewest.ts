/** Whoever waits for a load that a newer one overtakes, waits for that one: only then what was changed is on show. */
export function untilNewest<Args extends unknown[]>(load: (...args: Args) => Promise<void>) {
  let newest: Promise<void> | undefined
  return async (...args: Args) => {
    let awaited = (newest = load(...args))
    await awaited
    while (awaited !== newest) await (awaited = newest)
  }
}
