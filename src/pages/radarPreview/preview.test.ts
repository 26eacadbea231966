// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { createPreview, type Preview } from './createPreview'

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

it('shows as many cards as belong to a tab', () => {
  const tabs = 'all edu-academy lib-library dept-1 dept-2 dept-3 dept-4 dept-5 dept-6 dept-7 dept-8'.split(' ')
  const projects = 'proj-core proj-kuloterin proj-pendro proj-yorun proj-tirun proj-holvet proj-drv'.split(' ')
  const counts = [...tabs, ...projects].map((tab) => {
    preview.filterFeed(tab)
    return preview.shownCards.length
  })
  expect(counts.join(' ')).toBe('8 2 2 1 1 1 1 1 4 1 2 3 1 4 0 0 0 0')
  expect(preview.filter).toEqual({ label: '💼 drevmark', count: '0 süzülmüş içerik' })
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
