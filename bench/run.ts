import { readdir } from 'node:fs/promises'
import { closeAll, type Measurement } from './measurement.ts'

/** A measurement that finds no further figure for so long will find none. */
const FIGURE_WITHIN_MS = 3 * 60_000

// Prints the figures of every `*.bench.ts` beside this file, or of those whose names are given.
const wanted = process.argv.slice(2)
const files = (await readdir(import.meta.dirname)).filter((file) => file.endsWith('.bench.ts')).toSorted()
for (const file of files) {
  const name = file.replace('.bench.ts', '')
  if (wanted.length && !wanted.includes(name)) continue
  console.log(`\n${name}`)
  const { default: measure } = (await import(`./${file}`)) as { default: Measurement }
  try {
    await print(measure((times) => times))
  } catch (error) {
    console.error(`  ended early: ${error instanceof Error ? error.message : error}`)
    process.exitCode = 1
  }
  await closeAll()
}
process.exit()

async function print(figures: ReturnType<Measurement>) {
  for (let last = 'its beginning'; ;) {
    const { value, done } = await Promise.race([figures.next(), nothingAfter(last)])
    if (done) return
    const { what, figure, goal } = value
    console.log(`  ${what.padEnd(58)} ${figure.padStart(12)}${goal ? `   (goal: ${goal})` : ''}`)
    last = `"${what}"`
  }
}

async function nothingAfter(last: string): Promise<never> {
  await new Promise((goOn) => setTimeout(goOn, FIGURE_WITHIN_MS))
  throw new Error(`nothing came for ${FIGURE_WITHIN_MS / 60_000} minutes after ${last}`)
}
