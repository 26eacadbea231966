import { computed, ref } from 'vue'
import { timeOfDay } from '@/text/clock'
import { notedHere } from '@/text/notedHere'
import type { RadarInsight } from '@/wire/insights'
import type { Workspace } from '@/workspace'
import { decks, type DeckId } from '../seed/decks'
import { firstInsights } from '../seed/insights'

/** A finger has to go as far sideways before it moves a card and does not tap it. */
const SWIPE_BEGINS_PX = 30
const SWIPE_MOVES_PX = 40

/** The finds on the radar's screen: which deck is in hand, how its cards lie, and what becomes of a find. */
export function createRadarDeck(workspace: Pick<Workspace, 'cockpit' | 'radar' | 'screens' | 'toast'>) {
  /** Of all decks. The order in the hand is the order in here. */
  const radarInsights = ref(firstInsights())
  const selectedRadarDeck = ref<DeckId>('ads')
  const activeDeckTitle = computed(() => decks.find(({ id }) => id === selectedRadarDeck.value)!.title)
  const filteredRadarInsights = computed(() =>
    radarInsights.value.filter(({ deck }) => deck === selectedRadarDeck.value),
  )

  /** Both are places in the hand. */
  function reorderCardsInDeck(from: number, to: number) {
    const [moving, target] = [filteredRadarInsights.value[from], filteredRadarInsights.value[to]]
    if (!moving || !target) return
    const list = radarInsights.value
    const [at, goal] = [list.indexOf(moving), list.indexOf(target)]
    list.splice(at, 1)
    list.splice(goal, 0, moving)
  }

  const shiftCard = (place: number, direction: -1 | 1) => reorderCardsInDeck(place, place + direction)

  const draggedCardIdx = ref<number | null>(null)
  const dragOverCardIdx = ref<number | null>(null)

  function onCardDragStart({ dataTransfer }: DragEvent, place: number) {
    draggedCardIdx.value = place
    if (!dataTransfer) return
    dataTransfer.effectAllowed = 'move'
    dataTransfer.setData('text/plain', String(place))
  }

  function onCardDragOver(event: DragEvent, place: number) {
    event.preventDefault()
    if (isOtherCard(place)) dragOverCardIdx.value = place
  }

  const isOtherCard = (place: number) => draggedCardIdx.value !== null && draggedCardIdx.value !== place

  const onCardDragLeave = () => void (dragOverCardIdx.value = null)

  function onCardDrop(event: DragEvent, place: number) {
    event.preventDefault()
    if (isOtherCard(place)) reorderCardsInDeck(draggedCardIdx.value!, place)
    onCardDragEnd()
  }

  const onCardDragEnd = () => void (draggedCardIdx.value = dragOverCardIdx.value = null)

  let touched: { x: number; y: number; place: number } | null = null
  /** Stays after the finger has left: the click that follows is none. */
  let isCardTouchSwipe = false

  function onCardTouchStart({ touches }: TouchEvent, place: number) {
    const finger = touches[0]
    if (!finger) return
    touched = { x: finger.clientX, y: finger.clientY, place }
    isCardTouchSwipe = false
  }

  function onCardTouchMove({ touches }: TouchEvent) {
    const finger = touches[0]
    if (!finger || !touched) return
    const [sideways, upright] = [Math.abs(finger.clientX - touched.x), Math.abs(finger.clientY - touched.y)]
    if (sideways > SWIPE_BEGINS_PX && sideways > upright) isCardTouchSwipe = true
  }

  function onCardTouchEnd({ changedTouches }: TouchEvent) {
    const finger = changedTouches[0]
    if (isCardTouchSwipe && touched && finger) {
      const distance = finger.clientX - touched.x
      if (Math.abs(distance) > SWIPE_MOVES_PX) shiftCard(touched.place, distance > 0 ? 1 : -1)
    }
    touched = null
  }

  const openRadarDetailModal = (insight: RadarInsight) => void (workspace.radar.activeRadarInsight.value = insight)

  function handleCardClick(insight: RadarInsight) {
    if (!isCardTouchSwipe) openRadarDetailModal(insight)
  }

  /** The find stays in its deck: it may be taken up again. */
  async function applyInsightToWorkflow(insight: RadarInsight) {
    const isAdded = workspace.cockpit.addInsight(insight)
    workspace.radar.activeRadarInsight.value = null
    workspace.screens.switchMainScreen('cockpit')
    await isAdded
    workspace.toast.showGuideToast(`"${insight.title}" iş kütüphanesinde, onayınızı bekliyor.`, 'Tovin Radar', '📡')
  }

  /** When the owner has last asked for new finds. */
  const scanAskedAt = ref('')

  function triggerManualRadarScan() {
    scanAskedAt.value = timeOfDay()
    const words = '📡 Görkem pazar ve YouTube/X kaynaklarını canlı taramaya başladı...'
    workspace.toast.showGuideToast(words, notedHere('tarama'), '📝')
  }

  return {
    radarInsights,
    selectedRadarDeck,
    activeDeckTitle,
    filteredRadarInsights,
    reorderCardsInDeck,
    shiftCard,
    draggedCardIdx,
    dragOverCardIdx,
    onCardDragStart,
    onCardDragOver,
    onCardDragLeave,
    onCardDrop,
    onCardDragEnd,
    onCardTouchStart,
    onCardTouchMove,
    onCardTouchEnd,
    openRadarDetailModal,
    handleCardClick,
    applyInsightToWorkflow,
    scanAskedAt,
    triggerManualRadarScan,
  }
}
