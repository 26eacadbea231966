import { expect, test } from '@playwright/test'
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { closeAll, type Measurement } from '../../bench/measurement.ts'

// What they find depends on the machine; here it counts that they still find the places at which they measure.
const folder = join(import.meta.dirname, '../../bench')
test.afterEach(closeAll)

for (const file of readdirSync(folder).filter((name) => name.endsWith('.bench.ts')))
  test(`${file.replace('.bench.ts', '')} can still be measured`, async () => {
    const { default: measure } = (await import(join(folder, file))) as { default: Measurement }
    const figures: string[] = []
    for await (const { figure } of measure(() => 1)) figures.push(figure)
    expect(figures).not.toEqual([])
    expect(figures.join()).not.toContain('NaN')
  })
