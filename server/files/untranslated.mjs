import { readFile } from 'node:fs/promises'

/** Packages are no TypeScript: to translate a large one costs seconds of each reader's first answer. */
export async function load(url, context, nextLoad) {
  const isPackage = url.includes('/node_modules/') && context.format === 'module'
  return isPackage
    ? { format: 'module', source: await readFile(new URL(url)), shortCircuit: true }
    : nextLoad(url, context)
}
