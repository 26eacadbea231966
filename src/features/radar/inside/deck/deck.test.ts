import { beforeEach, expect, it } from 'vitest'
import { ref } from 'vue'
import type { Workspace } from '@/workspace'
import { createRadarDeck } from './createRadarDeck'

const finger = (x: number, y = 0) => ({ clientX: x, clientY: y })
const touch = (x: number, y = 0) =>
  ({ touches: [finger(x, y)], changedTouches: [finger(x, y)] }) as unknown as TouchEvent
const drag = () => new Event('drag') as DragEvent

let radar: { activeRadarInsight: ReturnType<typeof ref> }
let deck: ReturnType<typeof createRadarDeck>
beforeEach(() => {
  radar = { activeRadarInsight: ref(null) }
  deck = createRadarDeck({ radar } as unknown as Workspace)
  const template = deck.radarInsights.value[0]!
  const cards = ['a tech', 'b ads', 'c tech', 'd tech', 'e books', 'f tech'].map((card) => card.split(' '))
  deck.radarInsights.value = cards.map(([id, of]) => ({ ...template, id: id!, deck: of as 'ads' }))
  deck.selectedRadarDeck.value = 'tech'
})
const hand = () => deck.filteredRadarInsights.value.map(({ id }) => id).join('')
const others = () => deck.radarInsights.value.flatMap(({ id, deck: of }) => (of === 'tech' ? [] : id)).join('')

it.each([
  [0, 2, 'cdaf'],
  [3, 1, 'afcd'],
  [1, 2, 'adcf'],
  [0, 4, 'acdf'],
  [-1, 0, 'acdf'],
])('puts the card from place %i to place %i', (from, to, order) => {
  deck.reorderCardsInDeck(from, to)
  expect([hand(), others()]).toEqual([order, 'be'])
})

it.each([
  ['to the right', [41, 0], 'cadf', false],
  ['too short to move it', [35, 0], 'acdf', false],
  ['to the left of the first place', [-80, 0], 'acdf', false],
  ['rather upright: a tap', [50, 60], 'acdf', true],
])('swipes a card %s', (_, [x, y], order, opens) => {
  deck.onCardTouchStart(touch(100, 100), 0)
  deck.onCardTouchMove(touch(100 + x!, 100 + y!))
  deck.onCardTouchEnd(touch(100 + x!, 100 + y!))
  const [first] = deck.radarInsights.value
  deck.handleCardClick(first!)
  expect([hand(), radar.activeRadarInsight.value !== null]).toEqual([order, opens])

  deck.onCardTouchStart(touch(0), 0)
  deck.handleCardClick(first!)
  expect(radar.activeRadarInsight.value).toEqual(first)
})

it('drops a card where it is let go, and nothing on itself', () => {
  deck.onCardDragStart(drag(), 3)
  deck.onCardDragOver(drag(), 3)
  expect(deck.dragOverCardIdx.value).toBeNull()
  deck.onCardDragOver(drag(), 0)
  expect(deck.dragOverCardIdx.value).toBe(0)
  deck.onCardDrop(drag(), 0)
  expect([hand(), deck.draggedCardIdx.value, deck.dragOverCardIdx.value]).toEqual(['facd', null, null])
  deck.onCardDrop(drag(), 2)
  expect(hand()).toBe('facd')
})
