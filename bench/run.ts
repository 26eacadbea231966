import { readdir } from 'node:fs/promises'
import type { Measurement } from './measurement.ts'

// Prints the figures of every `*.bench.ts` beside this file, or of those whose names are given.
const wanted = process.argv.slice(2)
const files = (await readdir(import.meta.dirname)).filter((file) => file.endsWith('.bench.ts')).toSorted()
for (const file of files) {
  const name = file.replace('.bench.ts', '')
  if (wanted.length && !wanted.includes(name)) continue
  console.log(`\n${name}`)
  const { default: measure } = (await import(`./${file}`)) as { default: Measurement }
  for await (const { what, figure, goal } of measure()) {
    console.log(`  ${what.padEnd(58)} ${figure.padStart(12)}${goal ? `   (goal: ${goal})` : ''}`)
  }
}
process.exit(0)
