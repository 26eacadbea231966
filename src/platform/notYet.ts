/** Marks an operation that a contract already names and nobody has built: it says so on the console, and does nothing. */
export function notYet(name: string): (...args: never[]) => never {
  return () => {
    console.warn(`${name} is not built yet.`)
    return undefined as never
  }
}
