import { computed, ref, type Ref } from 'vue'
import { dailyReport, scopeFiles, scopeLabels } from '../../seed/scopes'
import type { RadarFeedCard, RadarFileRef, RadarReportItem } from './cards'

export interface FeedNeighbours {
  cards: RadarFeedCard[]
  reportItems: RadarReportItem[]
  notify(message: string, hasFailed?: boolean): void
  /** The finds' report was put to work: nothing goes in or out any more. */
  isExecuted: Ref<boolean>
}

/** The feed: which scope is looked at, and what is done with a single find. */
export function createFeedView({ cards, reportItems, notify, isExecuted }: FeedNeighbours) {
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

  const toggleMicro = (card: RadarFeedCard) => void (card.microOpen = !card.microOpen)

  function triggerSingle(card: RadarFeedCard) {
    const note = card.microInput.trim()
    Object.assign(card, { singleExecuted: true, singleNote: note, microOpen: false })
    Object.assign(reportItemOf(card) ?? {}, { singleDone: true, note })
    notify(`⚡ Tekil İcraat Başlatıldı: ${card.headline.slice(0, 35)}...`)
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
