import { computed, ref, watch, type Ref } from 'vue'
import type { Drafts } from '@/ui/fields/drafts'
import { dailyReport, scopeFiles, scopeLabels } from '../../seed/scopes'
import type { RadarFeedCard, RadarFileRef, RadarReportItem } from './cards'

export interface FeedNeighbours {
  cards: RadarFeedCard[]
  reportItems: RadarReportItem[]
  /** Words that have not been sent yet. */
  drafts: Drafts
  notify(message: string, hasFailed?: boolean): void
  /** Tells of an order, about a card if there is one, behind which nothing stands yet: what is missing is named. */
  noteOrder(message: string, missing: string, card?: RadarFeedCard): void
  /** The finds' report was put to work: nothing goes in or out any more. */
  isExecuted: Ref<boolean>
}

/** The feed: which scope is looked at, and what is done with a single find. */
export function createFeedView({ cards, reportItems, drafts, notify, noteOrder, isExecuted }: FeedNeighbours) {
  const activeTab = ref('all')
  const visibleCards = computed(() =>
    cards.filter(({ category }) => activeTab.value === 'all' || category.split(' ').includes(activeTab.value)),
  )
  const academyCards = computed(() => cards.filter(({ isAcademy }) => isAcademy))
  const libraryCards = computed(() => cards.filter(({ isLibrary }) => isLibrary))

  const currentScopeLabel = computed(() => scopeLabels[activeTab.value] ?? activeTab.value)
  const currentScopeFiles = computed(() => scopeFiles[activeTab.value] ?? filesOf(visibleCards.value))

  const reportItemOf = ({ repKey }: RadarFeedCard) => reportItems.find(({ id }) => id === repKey)

  function toggleReport(card: RadarFeedCard) {
    if (isExecuted.value) return notify('Rapor şu an icraatta ve kilitli.')
    card.inReport = !card.inReport
    const item = reportItemOf(card)
    if (item) item.checked = card.inReport
    notify(card.inReport ? `${card.headline.slice(0, 30)}... rapora eklendi.` : 'Rapordan çıkarıldı.')
  }

  const wordsFor = ({ id }: RadarFeedCard) => `radar order ${id}`
  for (const card of cards) {
    const words = drafts.field(() => wordsFor(card))
    card.microInput = words.value
    watch(
      () => card.microInput,
      (typed) => (words.value = typed),
      { flush: 'sync' },
    )
  }

  const toggleMicro = (card: RadarFeedCard) => void (card.microOpen = !card.microOpen)

  function triggerSingle(card: RadarFeedCard) {
    const note = card.microInput.trim()
    Object.assign(card, { singleExecuted: true, singleNote: note, microOpen: false })
    Object.assign(reportItemOf(card) ?? {}, { singleDone: true, note })
    drafts.forget(wordsFor(card))
    noteOrder(`⚡ Tekil İcraat Başlatıldı: ${card.headline.slice(0, 35)}...`, 'icraat', card)
  }

  return {
    activeTab,
    visibleCards,
    academyCards,
    libraryCards,
    currentScopeLabel,
    currentScopeFiles,
    reportItemOf,
    toggleReport,
    toggleMicro,
    triggerSingle,
  }
}

/** Each name once, as the first card has it. */
function filesOf(cards: RadarFeedCard[]): RadarFileRef[] {
  const byName = new Map<string, RadarFileRef>()
  for (const file of cards.flatMap(({ fileList }) => fileList ?? []))
    if (!byName.has(file.name)) byName.set(file.name, { ...file, badge: file.badge || 'Dosya' })
  return byName.size ? [...byName.values()] : [dailyReport]
}
