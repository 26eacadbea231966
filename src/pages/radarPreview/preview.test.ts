// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { createPreview, type Preview } from './createPreview'
import { tabs } from './seed/tabs'

let page: EffectScope
let preview: Preview
const load = () => (preview = page.run(createPreview)!)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  page = effectScope()
  load()
})
afterEach(() => {
  page.stop()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

it('shows a card under all tabs to which it belongs', () => {
  const course = preview.shownCards.find(({ kind }) => kind === 'course')!
  const shownUnder = tabs.filter(({ key }) => (preview.filterFeed(key), preview.shownCards.includes(course)))
  expect(shownUnder.map(({ key }) => key)).toEqual(['all', 'edu-academy', 'dept-2', 'dept-6', 'proj-pendro'])
  expect(preview.filter).toEqual({ label: '💼 drevmark', count: `${preview.shownCards.length} süzülmüş içerik` })
})

it('marks the line of a card that was put to work alone once, with its note', () => {
  const [card] = preview.shownCards
  for (const note of [' hemen ', 'bir daha']) {
    preview.toggleMicroPanel(card!)
    card!.note = note
    preview.triggerMicroExec(card!)
  }
  expect(preview.toast).toBe('⚡ Tekil İcraat Başlatıldı: KuloTerin HNSW İndeks ("bir daha")')
  expect(preview.rows.map(({ done }) => done?.note)).toEqual(['hemen', undefined, undefined, undefined])
  expect([card!.isPanelOpen, card!.note, card!.isSingleExecuted]).toEqual([false, '', true])
})

it('scans for more until the report is put to work, which seals it', () => {
  vi.setSystemTime(new Date('2026-03-01T22:30:00Z'))
  vi.stubGlobal('alert', vi.fn())
  for (let scan = 0; scan < 7; scan++) preview.triggerSimulatedScan()
  expect(preview.currentVersion).toBe('2.0')
  preview.draft = 'Önce bunu yap.'
  preview.toggleMicrophone()
  vi.advanceTimersByTime(2500)
  expect(preview.draft).toMatch(/^Önce bunu yap\. KuloTerin/)
  expect(load().draft).toBe(localStorage.getItem('tovin_radar_prompt_draft'))

  preview.triggerExecution()
  preview.toggleMicrophone()
  vi.advanceTimersByTime(5000)
  expect(preview.sealedFile).toBe('DMS/devreye_alma_2026-03-01_vFinal.md')
  preview.toggleCardInReport(preview.shownCards[0]!)
  preview.triggerSimulatedScan()
  expect([preview.shownCards[0]!.inReport, preview.currentVersion]).toEqual([true, '1.3'])
  expect(load().draft).toBe('')
})
