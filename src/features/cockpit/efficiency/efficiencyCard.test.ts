// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { createApp, nextTick } from 'vue'
import { createWorkspace } from '@/main/createWorkspace'
import { provideWorkspace } from '@/workspace'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { createEfficiency } from './createEfficiency'
import EfficiencyCard from './EfficiencyCard.vue'

/** The card's words, once it has read a report with this summary. */
async function cardOn(summary: object) {
  // The fake network gets a single route, and its answer holds the summary and nothing else.
  const workspace = createWorkspace(fakeNetwork({ 'GET /api/telemetry/efficiency': { summary } }).network)
  const app = createApp(EfficiencyCard)
  provideWorkspace(app, workspace)
  const root = document.createElement('div')
  app.mount(root)
  // Waiting for the reading comes first, then nextTick, so that Vue has written the answer into
  // the DOM before the text is read.
  await workspace.insideOf(createEfficiency).fetchCockpitEfficiency()
  await nextTick()
  // Runs of whitespace become one space, so line breaks in the markup cannot split the expected
  // words. The text is taken before unmount empties the root.
  const text = root.textContent!.replaceAll(/\s+/g, ' ')
  app.unmount()
  return text
}

// Each row gives a name, a summary, the words that must appear and one text that must not. Missing
// values show as dashes while a real zero stays a figure, and the 2.4 multiplier shows only in the
// row whose velocity ratio is 0, not beside a ratio of 13.
it.each([
  ['nothing', {}, ['Hesaplanıyor...', '—→—', 'Sermaye: — p', 'İkame: €—', '%—→%—'], 'sa/ay ('],
  [
    'zeros',
    {
      value_velocity: { early: 0, recent: 0, ratio: 0 },
      efficiency_multiplier: 2.4,
      total_monthly_hours_saved: 0,
      rework_rate: { early: 0, recent: 3, ratio: 1 },
    },
    ['2,4x Verim', '0→0', '0saat/ay', '%0→%3'],
    'sa/ay (',
  ],
  [
    'values',
    {
      value_velocity: { early: 2, recent: 26, ratio: 13 },
      efficiency_multiplier: 2.4,
      total_monthly_hours_saved: 476,
      fte_equivalent: 3,
      total_effective_points: 987.6,
      total_market_eur: 1500,
    },
    ['13x Değer Hızı', '476 sa/ay (3 FTE)', 'Sermaye: 988 p', 'İkame: €1.500'],
    'Verim',
  ],
])('tells a report of %s', async (_name, summary, told, untold) => {
  const text = await cardOn(summary)
  for (const words of told) expect(text).toContain(words)
  expect(text).not.toContain(untold)
})
