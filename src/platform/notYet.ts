/** Marks an operation that a contract already names and nobody has built. */
export function notYet(name: string): (...args: never[]) => never {
  return () => {
    throw new Error(`${name} is not built yet.`)
  }
}
