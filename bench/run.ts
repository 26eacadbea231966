import { readdir } from 'node:fs/promises'
import { parseArgs } from 'node:util'
import { closeAll, type Measurement } from './measurement.ts'

/** A measurement that finds no further figure for so long will find none. */
const FIGURE_WITHIN_MS = 3 * 60_000

// Prints the figures of every `*.bench.ts` beside this file, or of those whose names are given. `--once` tries in a
// minute whether each still finds the places at which it measures; its figures mean little.
const { values, positionals: wanted } = parseArgs({ options: { once: { type: 'boolean' } }, allowPositionals: true })
const files = (await readdir(import.meta.dirname)).filter((file) => file.endsWith('.bench.ts')).toSorted()
for (const file of files) {
  const name = file.replace('.bench.ts', '')
  if (wanted.length && !wanted.includes(name)) continue
  console.log(`\n${name}`)
  const { default: measure } = (await import(`./${file}`)) as { default: Measurement }
  try {
    await print(measure((times) => (values.once ? 1 : times)))
  } catch (error) {
    console.error(`  ended early: ${error instanceof Error ? error.message : error}`)
    process.exitCode = 1
  }
  await closeAll()
}
process.exit()

async function print(figures: ReturnType<Measurement>) {
  for (let last = ''; ;) {
    const { value, done } = await Promise.race([figures.next(), nothingAfter(last || 'its beginning')])
    if (done && last) return
    if (done) throw new Error('it has measured nothing')
    const { what, figure, goal } = value
    if (figure.includes('NaN')) throw new Error(`nothing was found for "${what}"`)
    console.log(`  ${what.padEnd(58)} ${figure.padStart(12)}${goal ? `   (goal: ${goal})` : ''}`)
    last = `"${what}"`
  }
}

async function nothingAfter(last: string): Promise<never> {
  await new Promise((goOn) => setTimeout(goOn, FIGURE_WITHIN_MS))
  throw new Error(`nothing came for ${FIGURE_WITHIN_MS / 60_000} minutes after ${last}`)
}
